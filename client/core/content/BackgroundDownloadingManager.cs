namespace Korvo.Core.Content;

using Korvo.Engine;

/// <summary>Downloads content during the game, one task at a time. Each task has up to three attempts.</summary>
public sealed class BackgroundDownloadingManager
{
    const int MAX_DOWNLOAD_TRY = 3;

    readonly Queue<DownloadTask> _tasks = [];

    /// <summary>Raised for every task, even if everything is on this device already.</summary>
    public event Action<DownloadTask> OnNewDownloadStarted;

    /// <summary>Raised when a task has really downloaded something, or has failed.</summary>
    public event Action<DownloadTask> OnDownloadCompleted;

    /// <summary>The task that was started last. It is null or has ended if no download is in progress.</summary>
    public DownloadTask CurrentTask { get; private set; }

    /// <summary>The texts of a download notification, in the player's language. Nothing shows them yet.</summary>
    public NotificationTexts Notification { get; set; }

    /// <param name="resourcesName">Labels or addresses.</param>
    /// <param name="showNotif">If true, the download notification shows this task.</param>
    /// <param name="completeByNotif">
    /// If true, the notification calls <paramref name="onComplete"/> instead of this manager, but only if the player
    /// has not changed the screen in the meantime.
    /// </param>
    public DownloadTask Download(string[] resourcesName, bool showNotif, bool completeByNotif, Action<bool> onComplete)
    {
        var task = new DownloadTask([.. resourcesName], showNotif, completeByNotif) { OnCompleteHandle = onComplete };
        task.Released += StartNextAfter;
        _tasks.Enqueue(task);

        if (CurrentTask is not { IsRunning: true })
            StartNext();
        return task;
    }

    void StartNext()
    {
        while (_tasks.TryDequeue(out var task))
        {
            if (task.IsReleased)
                continue;

            CurrentTask = task;
            StartAttempt(task);
            Faults.InvokeHandlers(OnNewDownloadStarted, task);
            if (task.IsRunning)
                return;

            // The task has ended at once, usually because nothing had to be downloaded.
            task.ExecuteComplete(task.IsComplete == DownloadTask.CompleteStatus.Success);
            bool hasHandlerStartedNext = CurrentTask != task;
            if (hasHandlerStartedNext)
                return;
        }
    }

    void StartAttempt(DownloadTask task)
    {
        if (task.ResourceNames.Count == 0)
            return;
        var download = ResourceManager.Instance.Download(task.ResourceNames);
        download.OnDownloadedComplete += _ => CheckAttempt(task);
        task.ResourceTasks.Add(download);
    }

    /// <summary>If the attempt has ended, completes the task or starts another attempt.</summary>
    void CheckAttempt(DownloadTask task)
    {
        if (task.IsRunning)
            return;

        bool hasFailed = task.IsComplete == DownloadTask.CompleteStatus.Error;
        if (hasFailed)
            task.DownloadTryNum++;
        if (hasFailed && task.DownloadTryNum < MAX_DOWNLOAD_TRY)
        {
            task.ResourceTasks.Clear();
            StartAttempt(task);
            // Checks the new attempt at once: if another request has already downloaded the missing pack, no event is
            // raised.
            CheckAttempt(task);
            return;
        }

        task.ExecuteComplete(isSuccess: !hasFailed);
        Faults.InvokeHandlers(OnDownloadCompleted, task);
        StartNextAfter(task);
    }

    /// <summary>
    /// Starts the next task. Does nothing if a handler has requested another download, because this has already started
    /// the next task.
    /// </summary>
    void StartNextAfter(DownloadTask task)
    {
        if (CurrentTask != task)
            return;
        CurrentTask = null;
        StartNext();
    }

    public sealed record NotificationTexts(string Title, string InProgress, string Complete);

    /// <summary>
    /// A download that was requested. At its end, it raises <see cref="OnComplete"/>, unless its owner has released it.
    /// </summary>
    public sealed class DownloadTask(List<string> resourceNames, bool showNotif, bool completeByNotif)
    {
        public enum CompleteStatus
        {
            /// <summary>The attempt is running.</summary>
            False = 0,
            Success = 1,
            Error = 2,
        }

        public List<string> ResourceNames { get; } = resourceNames;
        public bool ShowNotif { get; } = showNotif;
        public bool CompleteByNotif { get; } = completeByNotif;

        /// <summary>The downloads of the current attempt.</summary>
        public List<ResourceTask> ResourceTasks { get; } = [];

        /// <summary>The number of failed attempts.</summary>
        public int DownloadTryNum { get; internal set; }

        /// <summary>
        /// The callback for the code that has requested the download. With <see cref="CompleteByNotif"/>, only the
        /// notification calls it.
        /// </summary>
        public Action<bool> OnCompleteHandle { get; set; }

        /// <summary>For the notification: raised with true if the task was successful.</summary>
        public event Action<bool> OnComplete;

        /// <summary>Raised if the task was released while it was running.</summary>
        internal event Action<DownloadTask> Released;
        internal bool IsReleased { get; private set; }

        /// <summary>
        /// The result of the current attempt. Also <see cref="CompleteStatus.Success"/> if there are no downloads:
        /// before the task starts, after its release, or if it has no names.
        /// </summary>
        public CompleteStatus IsComplete
        {
            get
            {
                if (ResourceTasks.TrueForAll(t => t.IsDownloaded))
                    return CompleteStatus.Success;
                if (ResourceTasks.Exists(t => !t.IsDownloaded && t.DownloadHandle.IsDone))
                    return CompleteStatus.Error;
                return CompleteStatus.False;
            }
        }

        public bool IsRunning => IsComplete == CompleteStatus.False;

        /// <summary>The size of the running downloads, in bytes.</summary>
        public float TaskSize => SumBytes(s => s.TotalBytes);
        public float CurrentSize => SumBytes(s => s.DownloadedBytes);

        float SumBytes(Func<DownloadStatus, long> getBytes) =>
            ResourceTasks
                .Where(t => t.DownloadHandle.IsValid() && t.Size != null)
                .Sum(t => getBytes(t.DownloadHandle.GetDownloadStatus()));

        internal void ExecuteComplete(bool isSuccess)
        {
            Faults.InvokeHandlers(OnComplete, isSuccess);
            if (!CompleteByNotif)
                Faults.InvokeHandlers(OnCompleteHandle, isSuccess);
        }

        /// <summary>Cancels the task. If it was running, the manager then starts the next one.</summary>
        public void Release()
        {
            bool wasRunning = IsRunning;
            IsReleased = true;
            foreach (var task in ResourceTasks)
                task.Release();
            ResourceTasks.Clear();
            if (wasRunning)
                Released?.Invoke(this);
        }
    }
}
