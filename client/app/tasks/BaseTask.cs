namespace Korvo.Tasks;

using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Logging;

/// <summary>
/// Base class of all tasks. It logs the start and the end, and ensures that a task ends only once. Overrides of Start
/// and Dispose call the base method first.
/// </summary>
/// <remarks>
/// A task in a chain can rely on this order:
/// <code>
/// constructor, Init   All tasks of the chain are created before the first one starts.
/// Start               The previous task has ended. It is disposed after this call.
/// TaskComplete        The next task starts within this call.
/// TaskError           The chain fails within this call. Chains that run in parallel are cancelled.
/// Dispose             The next task has started, or the chain has failed or was cancelled.
/// </code>
/// <para>
/// An event can come before the start. Subscribe to it in the constructor or in Init, and let Start check whether it
/// has come. A task can be started again, so Start resets the other fields.
/// </para>
/// <para>
/// TaskComplete and TaskError do nothing while the task is not running, so handlers can always call them. An exception
/// ends the task only in Start and in the callbacks of <see cref="RunOnWorker"/> and <see cref="SendHttpRequest"/>.
/// Other callbacks need <see cref="RunGuarded"/>, or the chain would wait forever.
/// </para>
/// <para>
/// The last task of a chain is not disposed after a success, because no task follows. If it has something to release,
/// it calls Dispose itself before TaskComplete. A task that was never started is not disposed, either.
/// </para>
/// </remarks>
public abstract class BaseTask(GameMessenger gameMessenger) : ITask
{
    protected readonly GameMessenger _gameMessenger = gameMessenger;
    IObserver<ITask> _observer;
    DateTimeOffset _taskStartTime;
    IDisposable _timeout;

    /// <summary>Whether the task is running.</summary>
    public bool IsStarted { get; private set; }

    /// <summary>Whether the task has ended, successfully or not.</summary>
    public bool IsCompleted { get; private set; }

    /// <summary>Tells apart tasks that report their progress under the same <see cref="ProgressType"/>.</summary>
    public virtual string Subtype => "";
    public virtual float Progress { get; set; }

    /// <summary>
    /// If true, frames run without pauses, and most are not drawn. Tasks that only wait for frames then take less time.
    /// </summary>
    protected virtual bool SkipsFrameDelays => true;

    /// <summary>Seconds until the task fails, for example because the server does not reply; 0 for never.</summary>
    protected virtual double TimeoutInSeconds => 0;

    /// <summary>The parameters of the task, for the log.</summary>
    public virtual string[] TaskParameters => [""];
    public string TaskName => GetType().Name;

    /// <summary>
    /// Starts the task. Another call starts it again, with the new observer instead of the old one. Disposing the
    /// result disposes the task.
    /// </summary>
    public virtual IDisposable Subscribe(IObserver<ITask> observer)
    {
        _observer = observer;
        Device.SetLoadingBoost(SkipsFrameDelays); // Lasts only half a second, so each task sets it again.
        RunGuarded(Start);
        return this;
    }

    /// <summary>Runs a part of the task. After an exception, the task fails, so that its chain can end.</summary>
    protected void RunGuarded(Action work)
    {
        try
        {
            work();
        }
        catch (Exception e)
        {
            Faults.Report(e, $"{TaskName} failed");
            TaskError(e.Message);
        }
    }

    /// <summary>Runs work on the worker thread. The callback is always called, even after an exception.</summary>
    protected void RunOnWorker<T>(Func<T> work, Action<T, Exception> done) =>
        AsyncServices.Worker.Enqueue(work, (result, error) => RunGuarded(() => done(result, error)));

    /// <summary>
    /// Sends an HTTP request. The callback is always called, even after an error. Unless the request has another time
    /// limit, it fails when the server sends nothing for 30 seconds.
    /// </summary>
    protected HttpCall SendHttpRequest(HttpCall call, Action<HttpReply> done) =>
        AsyncServices.Http.Send(call, reply => RunGuarded(() => done(reply)));

    /// <summary>
    /// Called by <see cref="Subscribe"/>. Only call it directly if no code has to know the end of the task, as for a
    /// restart.
    /// </summary>
    public virtual void Start()
    {
        _taskStartTime = Clock.WallClock.GetUtcNow();
        // Set first, because TaskError ignores a task that has not started, and TaskParameters can throw.
        IsStarted = true;
        IsCompleted = false;

        _timeout?.Dispose(); // The last run may not have ended.
        // Does not set isServerAway: the server may be there although its reply is missing, and the client would then
        // restart again and again.
        if (TimeoutInSeconds > 0)
            _timeout = Clock.After(
                TimeoutInSeconds,
                () => TaskError(MessagesConst.STATUS_SERVER_NOT_AVAILABLE.Translate()),
                unscaled: true
            );

        VantorLog.PrecreatedLogs.SendTaskStartedLog(TaskName, TaskParameters);
        RaiseTaskSignal();
    }

    protected void TaskComplete()
    {
        if (!IsStarted)
            return;

        int milliseconds = (int)(Clock.WallClock.GetUtcNow() - _taskStartTime).TotalMilliseconds;
        VantorLog.PrecreatedLogs.SendTaskCompletedLog(TaskName, milliseconds);
        IsStarted = false;
        IsCompleted = true;
        _timeout?.Dispose();

        RaiseTaskSignal();
        _observer?.OnNext(this);
        _observer?.OnCompleted();
    }

    /// <summary>
    /// Ends the task with an error. Only the observer is notified: no <see cref="TaskSignal"/> is raised.
    /// </summary>
    /// <param name="error">The message for the player: a text, or the key of one.</param>
    /// <param name="hideMessage">If true, the client restarts without showing the text.</param>
    /// <param name="isServerAway">
    /// Whether the only problem is the connection, so that the start can continue when a server responds.
    /// </param>
    protected internal void TaskError(string error, bool hideMessage = false, bool isServerAway = false)
    {
        if (!IsStarted)
            return;

        VantorLog.PrecreatedLogs.SendTaskErrorLog(TaskName, error);
        IsStarted = false;
        IsCompleted = true;
        _timeout?.Dispose();

        _observer?.OnError(
            new Exception(error)
            {
                Data =
                {
                    [InitialConst.HIDE_MESSAGE_KEY] = hideMessage,
                    [InitialConst.IS_SERVER_AWAY_KEY] = isServerAway,
                },
            }
        );
    }

    // Raises the signal. An exception in a handler must not stop the chain of tasks.
    void RaiseTaskSignal() =>
        Faults.RunSafely(
            () => _gameMessenger.RaiseEvent(new TaskSignal(this)),
            $"A handler of TaskSignal for {TaskName} failed"
        );

    /// <summary>Releases the task's event handlers, timers and loads.</summary>
    public virtual void Dispose() => _timeout?.Dispose();
}
