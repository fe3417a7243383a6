#include "engine/files.h"

#include <SDL.h>
#include <fcntl.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <cerrno>
#include <condition_variable>
#include <cstdlib>
#include <cstring>
#include <deque>
#include <map>
#include <mutex>
#include <thread>
#include <utility>

#include "engine/log.h"

namespace fs = std::filesystem;

namespace {

fs::path data;
std::atomic<bool> isWorkLost = false;

fs::path withEnding(fs::path file, const char* ending) { return file += ending; }
fs::path lastCopyOf(const fs::path& file) { return withEnding(file, ".last"); }

void flushFolder(const fs::path& folder) {
    int handle = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (handle < 0) return;
    fsync(handle);
    close(handle);
}

/// The old file keeps its name until the new one takes it, so that there is always one.
bool keepLastCopy(const fs::path& file) {
    fs::path last = lastCopyOf(file);
    auto isLinked = [&] { return link(file.c_str(), last.c_str()) == 0; };
    if (isLinked() || errno == ENOENT) return true;
    if (errno == EEXIST && unlink(last.c_str()) == 0 && isLinked()) return true;
    return rename(file.c_str(), last.c_str()) == 0;  // on a disk that knows no links
}

std::optional<std::string> readFromDisk(const fs::path& file) {
    std::error_code error;
    SDL_RWops* from = fs::is_directory(file, error) ? nullptr : SDL_RWFromFile(file.c_str(), "rb");
    if (!from) return {};
    std::optional<std::string> content;
    if (Sint64 size = SDL_RWsize(from); size >= 0) {
        content.emplace(static_cast<size_t>(size), '\0');
        if (SDL_RWread(from, content->data(), 1, content->size()) != content->size()) content.reset();
    }
    SDL_RWclose(from);
    return content;
}

/// What is kept over and over is only written when it is new. So its last copy stays an older one, too.
bool isThere(const fs::path& file, const std::string& content) {
    std::error_code missing;
    return fs::file_size(file, missing) == content.size() && !missing && readFromDisk(file) == content;
}

/// Writes one file after the other on a thread that lives as long as there is something to write.
class Queue {
public:
    struct Job {
        fs::path file;
        std::function<std::string()> make;
        Keeping keeping;
    };

    ~Queue() { waitFor(nullptr); }

    void add(const fs::path& file, std::function<std::string()> make, Keeping keeping) {
        std::unique_lock lock(mutex);
        // Only the last one can still change its content: files are on the disk in the order of the calls.
        if (jobs.size() > 1 && jobs.back().file == file) jobs.pop_back();
        failed.erase(file);
        jobs.push_back({file, std::move(make), keeping});
        if (jobs.size() == 1) begin(lock);
    }

    /// Those that could not be written, unless there is something newer.
    void tryAgain() {
        std::unique_lock lock(mutex);
        bool isResting = jobs.empty();
        for (auto& [file, job] : failed) jobs.push_back(std::move(job));
        failed.clear();
        if (isResting && !jobs.empty()) begin(lock);
    }
    void forgetFailed() {
        std::lock_guard guard(mutex);
        failed.clear();
    }

    void forgetFailed(const fs::path& file) {
        std::lock_guard guard(mutex);
        failed.erase(file);
    }

    /// Writes it now, behind all that is on its way to the same file.
    bool writeNow(Job job) {
        auto older = takeFailed(job.file);
        if (write(job)) return true;
        std::lock_guard guard(mutex);
        if (job.keeping.byChild)
            failed[job.file] = std::move(job);
        else
            failed.insert(std::move(older));
        return false;
    }
    /// No other thread can try it again then.
    std::map<fs::path, Job>::node_type takeFailed(const fs::path& file) {
        std::unique_lock lock(mutex);
        waitFor(&file, lock);
        return failed.extract(file);
    }
    /// What one of them would hold: on a full device the child finds what it has made as long as the app is open.
    std::optional<std::string> unwritten(const fs::path& file) {
        std::unique_lock lock(mutex);
        waitFor(&file, lock);
        auto found = failed.find(file);
        if (found == failed.end() || !found->second.keeping.byChild) return {};
        auto make = found->second.make;
        lock.unlock();
        try {
            return make();
        } catch (const std::exception&) {
            return {};
        }
    }

    /// Waits for one file, or for all.
    void waitFor(const fs::path* file) {
        std::unique_lock lock(mutex);
        waitFor(file, lock);
    }

private:
    void waitFor(const fs::path* file, std::unique_lock<std::mutex>& lock) {
        written.wait(lock, [&] { return std::ranges::none_of(jobs, [&](auto& job) { return !file || job.file == *file; }); });
    }

    void begin(std::unique_lock<std::mutex>& lock) try {
        std::thread([this] { work(); }).detach();
    } catch (const std::system_error&) {
        lock.unlock();
        work();
    }

    static bool write(const Job& job) {
        bool isWritten = false;
        try {
            std::string content = job.make();
            if (job.keeping.byChild && isThere(job.file, content)) return true;
            NewFile fresh(job.file, job.keeping);
            isWritten = fresh.write(content) && fresh.finish();
        } catch (const std::exception& failure) {
            log("Cannot make " + job.file.filename().string() + ": " + failure.what());
        }
        if (!isWritten && job.keeping.byChild) isWorkLost = true;
        return isWritten;
    }

    void work() {
        std::unique_lock lock(mutex);
        while (!jobs.empty()) {
            const Job& job = jobs.front();
            lock.unlock();
            bool isWritten = write(job);
            lock.lock();
            // What a child has made, and what is kept over and over, is tried again once there is room. So are secrets, and their
            // old file goes at once: it may hold one that must not stay. The rest was told, and nobody waits for it.
            if (!isWritten && job.keeping.onlyOwner) unlink(job.file.c_str());
            Job done = std::move(jobs.front());
            jobs.pop_front();
            bool isLast = std::ranges::find(jobs, done.file, &Job::file) == jobs.end();
            bool isAwaited = done.keeping.lastCopy || done.keeping.onlyOwner || done.keeping.byChild;
            if (!isWritten && isLast && isAwaited) failed[done.file] = std::move(done);
            written.notify_all();
        }
    }

    std::mutex mutex;
    std::condition_variable written;
    std::deque<Job> jobs;  ///< the first is being written
    std::map<fs::path, Job> failed;
};

Queue queue;

}  // namespace

const fs::path& dataFolder() {
    if (data.empty()) {
        const char* given = std::getenv("APP_DATA");
        char* own = given ? nullptr : SDL_GetPrefPath("", "nibbleton");
        if (!given && !own) log(std::string("Nothing can be kept for the next start: ") + SDL_GetError());
        // Without a place to keep anything the app still plays: every write fails and says so.
        data = given ? given : own ? own : "/dev/null/data";
        SDL_free(own);
    }
    return data;
}

void setDataFolder(fs::path folder) {
    queue.waitFor(nullptr);
    queue.forgetFailed();
    isWorkLost = false;
    data = std::move(folder);
}

std::optional<std::string> readFile(const fs::path& file) {
    auto newer = queue.unwritten(file);
    return newer ? newer : readFromDisk(file);
}

bool writeFile(const fs::path& file, std::string_view content, Keeping keeping) {
    return queue.writeNow({file, [content = std::string(content)] { return content; }, keeping});
}

void writeFileSoon(const fs::path& file, std::string content, Keeping keeping) {
    queue.add(
        file, [content = std::move(content)] { return content; }, keeping);
}
void writeFileSoon(const fs::path& file, std::function<std::string()> make, Keeping keeping) {
    queue.add(file, std::move(make), keeping);
}

bool fileExists(const fs::path& file) {
    std::error_code error;
    return queue.unwritten(file) || fs::exists(file, error);
}

bool removeFile(const fs::path& file) {
    queue.takeFailed(file);
    std::error_code error;
    fs::remove(file, error);
    if (error) log(file.filename().string() + " stays: " + error.message());
    return !error;
}

bool hasLostWork() { return isWorkLost.exchange(false); }

void finishWriting() {
    queue.tryAgain();
    queue.waitFor(nullptr);
}

bool loadFile(const fs::path& file, const std::function<void(const std::string&)>& read) {
    for (const fs::path& one : {file, lastCopyOf(file)}) {
        std::error_code error;
        auto content = readFile(one);
        if (!content && !fs::exists(one, error)) continue;
        try {
            if (!content) throw std::runtime_error("cannot be read");
            read(*content);
            return true;
        } catch (const std::exception&) {
            // What the failure says may quote the file, and so a family's things.
            log("Damaged file " + one.filename().string());
            putFileAside(one);
        }
    }
    return false;
}

void putFileAside(const fs::path& file) {
    // The first ones are kept: they are the likeliest to hold what a family misses.
    constexpr int mostKept = 5;
    std::error_code error;
    fs::path aside;
    for (int number = 1; number <= mostKept; number++) {
        aside = withEnding(file, (".damaged" + std::to_string(number)).c_str());
        if (!fs::exists(aside, error)) break;
    }
    fs::rename(file, aside, error);
    if (error) log("Cannot put aside " + file.filename().string() + ": " + error.message());
}

NewFile::NewFile(fs::path path, Keeping keeping) : file(std::move(path)), besides(withEnding(file, ".new")), keeping(keeping) {
    std::error_code error;
    fs::create_directories(file.parent_path(), error);
    unlink(besides.c_str());  // left by an app that was ended while it wrote
    handle = open(besides.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, keeping.onlyOwner ? 0600 : 0666);
    if (handle < 0) fail("create");
}

NewFile::~NewFile() {
    if (handle < 0) return;
    close(handle);
    unlink(besides.c_str());
}

bool NewFile::write(std::string_view piece) {
    while (handle >= 0 && !piece.empty()) {
        ssize_t count = ::write(handle, piece.data(), piece.size());
        if (count >= 0)
            piece.remove_prefix(static_cast<size_t>(count));
        else if (errno != EINTR)
            return fail("write");
    }
    return handle >= 0;
}

bool NewFile::finish() {
    if (handle < 0) return false;
    if (fsync(handle) != 0) return fail("flush");
    if (keeping.lastCopy && !keepLastCopy(file)) return fail("copy");
    if (rename(besides.c_str(), file.c_str()) != 0) return fail("replace");
    queue.forgetFailed(file);
    close(handle);
    handle = -1;
    flushFolder(file.parent_path());
    return true;
}

bool NewFile::fail(const char* what) {
    log(std::string("Cannot ") + what + " " + file.filename().string() + ": " + std::strerror(errno));
    if (handle >= 0) {
        close(handle);
        unlink(besides.c_str());
    }
    handle = -1;
    return false;
}

bool isPlainFileName(std::string_view name) {
    constexpr size_t longest = 200;  // leaves room for our own endings
    return !name.empty() && name.size() <= longest && name[0] != '.' &&
           std::ranges::none_of(name, [](unsigned char c) { return c < ' ' || c == 127 || c == '/' || c == '\\' || c == ':'; });
}

std::optional<fs::path> pathInside(const fs::path& folder, std::string_view relative) {
    fs::path path(relative);
    bool isInside = !relative.empty() && path.is_relative() && relative.find('\0') == relative.npos &&
                    std::ranges::find(path, fs::path("..")) == path.end();
    return isInside ? std::optional(folder / path) : std::nullopt;
}
