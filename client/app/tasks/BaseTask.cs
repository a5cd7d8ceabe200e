namespace Korvo.Tasks;

using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Logging;

/// <summary>
/// What all tasks share: they report their start and end to the log and to the game bus, and end at most once per
/// start.
/// </summary>
public abstract class BaseTask(GameMessenger gameMessenger) : ITask
{
    IObserver<ITask> _observer;
    DateTimeOffset _taskStartTime;
    IDisposable _wait;

    public bool IsStarted { get; private set; }
    public bool IsCompleted { get; private set; }

    public virtual string Subtype => "";
    public virtual float Progress { get; set; }

    /// <summary>Most tasks do little more than wait for the next frame.</summary>
    protected virtual bool IsHurried => true;

    /// <summary>
    /// In seconds. What the server has not said by then was lost, or could not be read. 0 for a task that needs no limit.
    /// </summary>
    protected virtual double LongestWait => 0;

    /// <summary>The task's settings, for the log.</summary>
    public virtual string[] TaskParameters => [""];
    public string TaskName => GetType().Name;

    /// <summary>
    /// Starts the task for its one observer; a task that has ended starts again. Disposing the result disposes the
    /// task.
    /// </summary>
    public virtual IDisposable Subscribe(IObserver<ITask> observer)
    {
        _observer = observer;
        Device.Hurry(IsHurried);
        Try(Start);
        return this;
    }

    /// <summary>Does a part of the task's work. If that breaks, the task ends its chain: nobody else would.</summary>
    protected void Try(Action work)
    {
        try
        {
            work();
        }
        catch (Exception e)
        {
            Faults.Report(e, $"{TaskName} broke");
            TaskError(e.Message, false);
        }
    }

    /// <summary>Has a part of the work done beside the main loop. The task hears of its end in any case.</summary>
    protected void Work<T>(Func<T> work, Action<T, Exception> done) =>
        Lanes.Worker.Run(work, (result, error) => Try(() => done(result, error)));

    /// <summary>Asks a server. The task hears of the end in any case.</summary>
    protected HttpCall Ask(HttpCall call, Action<HttpReply> done) =>
        Lanes.Http.Send(call, reply => Try(() => done(reply)));

    /// <summary>Overrides call this first and then begin their own work.</summary>
    public virtual void Start()
    {
        _taskStartTime = Clock.Source.GetUtcNow();
        // First, so that the task can still fail if its parameters cannot be read.
        IsStarted = true;
        IsCompleted = false;
        if (LongestWait > 0)
            _wait = Clock.After(
                LongestWait,
                () => TaskError(MessagesConst.STATUS_SERVER_NOT_AVAILABLE.Translate(), false),
                unscaled: true
            );
        VantorLog.PrecreatedLogs.SendTaskStartedLog(TaskName, TaskParameters);
        Announce();
    }

    protected void TaskComplete()
    {
        if (!IsStarted)
            return;
        VantorLog.PrecreatedLogs.SendTaskCompletedLog(
            TaskName,
            (int)(Clock.Source.GetUtcNow() - _taskStartTime).TotalMilliseconds
        );
        IsStarted = false;
        IsCompleted = true;
        _wait?.Dispose();
        Announce();
        _observer?.OnNext(this);
        _observer?.OnCompleted();
    }

    /// <summary>
    /// Ends the task with a text for the player or, with <paramref name="hideMessage"/>, with a restart that shows
    /// none.
    /// </summary>
    /// <param name="isServerAway">Nothing else is wrong: once a server answers, the start can go on.</param>
    protected internal void TaskError(string error, bool hideMessage, bool isServerAway = false)
    {
        if (!IsStarted)
            return;
        VantorLog.PrecreatedLogs.SendTaskErrorLog(TaskName, error);
        IsStarted = false;
        IsCompleted = true;
        _wait?.Dispose();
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

    // A progress view that fails must not leave the chain waiting for ever.
    void Announce() =>
        Faults.Guard(() => gameMessenger.RaiseEvent(new TaskSignal(this)), $"A follower of {TaskName} failed");

    /// <summary>Releases what the task holds: listeners, timers, loads.</summary>
    public virtual void Dispose() { }
}
