/*
 * Checks the order in which chained tasks start, end, fail and are disposed, and the signals, log
 * lines and progress they produce. Each test builds steps that end only when told to, subscribes
 * to a chain of them through a helper, and then ends or fails the steps by hand. Steps and
 * subscription write into one shared list of events, so a single comparison covers the whole
 * order. The clock is global state, replaced before each test and set back after it.
 */
namespace Korvo.Tests.App;

using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Tasks;

public class TaskTests : IDisposable
{
    /// <summary>
    /// Moved by hand with Advance, so the duration that a task logs is exact.
    /// </summary>
    readonly TestTime _clock = new();
    readonly GameMessenger _bus = new();
    readonly LogRecorder _log = LogRecorder.StartRecording();
    readonly List<string> _events = [];

    /// <summary>
    /// xUnit creates a new instance for each test, so events and signal handlers start empty, but
    /// the clock is static and has to be replaced each time.
    /// </summary>
    public TaskTests() => Clock.WallClock = _clock;

    /// <summary>
    /// Without this, tests that run later would measure time with a clock that nobody advances.
    /// </summary>
    public void Dispose() => Clock.WallClock = TimeProvider.System;

    /// <summary>
    /// A task that does nothing but note its start and disposal in the list of the test that owns
    /// it. It runs until End or Fail is called, or ends inside its own Start if endsAtOnce is set.
    /// </summary>
    sealed class StepTask(TaskTests test, string name, bool endsAtOnce = false) : BaseTask(test._bus)
    {
        /// <summary>
        /// Throws for a null name, which makes a step fail while it starts.
        /// </summary>
        public override string[] TaskParameters => [name ?? throw new InvalidOperationException("no name")];

        public override void Start()
        {
            // Sends the start signal, so "signal True" comes before "start a" in the events. It
            // must also run before End, because with endsAtOnce the task ends before Start
            // returns.
            base.Start();
            test._events.Add("start " + name);
            if (endsAtOnce)
                End();
        }

        public void End() => TaskComplete();

        public void Fail(string error, bool hideMessage = false) => TaskError(error, hideMessage);

        public override void Dispose() => test._events.Add("dispose " + name);
    }

    /// <summary>
    /// Subscribing is what starts the first task; the tests never call Start on a chain. A plain
    /// chain yields one task and WhenAll an array, so a single task is wrapped to print both alike,
    /// as "value c" or "value b,c".
    /// </summary>
    IDisposable Run<T>(IObservable<T> chain) =>
        chain.Subscribe(
            value =>
                _events.Add(
                    "value "
                        + string.Join(
                            ',',
                            (value as ITask[] ?? [(ITask)value]).Select(task => ((BaseTask)task).TaskParameters[0])
                        )
                ),
            error =>
            {
                // The cast throws if the entry is missing, so each error that gets here must carry
                // the flag, even one that began as an exception in a task.
                bool isHiddenFromPlayer = (bool)error.Data[InitialConst.HIDE_MESSAGE_KEY];
                _events.Add((isHiddenFromPlayer ? "hidden error: " : "error: ") + error.Message);
            },
            () => _events.Add("completed")
        );

    StepTask CreateStep(string name, bool endsAtOnce = false) => new(this, name, endsAtOnce);

    // The value of a chain is its last task, which is not disposed, because no other task follows.
    [Theory]
    [InlineData(false, "start a, start b, dispose a, start c, dispose b, value c, completed")]
    // Here, all tasks end while the first one is still starting. It can only be disposed after that.
    [InlineData(true, "start a, start b, start c, value c, completed, dispose a, dispose b")]
    public void Each_task_starts_after_the_previous_one_which_is_then_disposed(bool endsAtOnce, string events)
    {
        StepTask a = CreateStep("a", endsAtOnce);
        StepTask b = CreateStep("b", endsAtOnce);
        StepTask c = CreateStep("c", endsAtOnce);
        Run(a.ContinueWith(b).ContinueWith(c));
        if (!endsAtOnce)
        {
            // Each End starts the next step before it returns, and only then is the ended one
            // disposed: this call adds "start b", then "dispose a".
            a.End();
            a.End(); // Has no effect.
            b.End();
            c.End();
        }
        Assert.Equal(events, string.Join(", ", _events));
    }

    [Fact]
    public void An_error_stops_the_chain()
    {
        StepTask a = CreateStep("a");
        StepTask b = CreateStep("b");
        StepTask c = CreateStep("c");
        Run(a.ContinueWith(b).ContinueWith(c));

        a.End();
        b.Fail("no server");
        b.End(); // Too late to start c.
        // The error is reported before b is disposed. Since c never started, it is not disposed
        // either.
        Assert.Equal(["start a", "start b", "dispose a", "error: no server", "dispose b"], _events);
        Assert.Contains("TASK_SYSTEM GENERAL TaskError|StepTask (no server);", _log.Records);
    }

    [Fact]
    public void A_task_can_hide_its_error_from_the_player()
    {
        StepTask a = CreateStep("a");
        Run(a.ContinueWith(CreateStep("b")));
        a.Fail("no server", hideMessage: true);
        // The failed task is disposed although no other task followed it. Hiding affects only the
        // flag in the error; the log line is the same as for a visible one.
        Assert.Equal(["start a", "hidden error: no server", "dispose a"], _events);
        Assert.Contains("TASK_SYSTEM GENERAL TaskError|StepTask (no server);", _log.Records);
    }

    [Fact]
    public void A_chain_continues_after_a_failing_signal_handler_and_ends_when_a_task_throws()
    {
        var faults = new RecordedFaults();
        _bus.Subscribe<TaskSignal>(_ => throw new InvalidOperationException("no view"));
        // The handler is subscribed before the chain runs, so it already throws at the start
        // signal of this task. The task must still run and end normally.
        var a = CreateStep("a");
        var nameless = CreateStep(name: null); // Throws when it starts.
        Run(a.ContinueWith(nameless));
        // Starts the nameless task, whose exception must become an error of the chain instead of
        // leaving this call.
        a.End();

        Assert.Contains("error: no name", _events); // From the second task.

        // The handler fails at the start and at the end of the first task. The second one throws before its signal.
        Assert.Equal(
            [
                "A handler of TaskSignal for StepTask failed: no view",
                "A handler of TaskSignal for StepTask failed: no view",
                "StepTask failed: no name",
            ],
            faults
        );
    }

    [Theory]
    [InlineData(0, false)]
    [InlineData(0, true)]
    [InlineData(1, false)]
    [InlineData(1, true)]
    public void A_disposed_chain_reports_nothing_more(int running, bool fails)
    {
        // The number is the index of the step that runs when the chain is disposed: with 0, a is
        // still running; with 1, a has ended and b runs.
        StepTask[] steps = [CreateStep("a"), CreateStep("b")];
        var chain = Run(steps[0].ContinueWith(steps[1]));
        if (running == 1)
            steps[0].End();
        chain.Dispose();
        // Drops everything up to and including the disposal, so that only reactions to the late
        // call below count. With 0 and no failure, for example, a chain that was still alive would
        // add "start b".
        _events.Clear();

        if (fails)
            steps[running].Fail("late");
        else
            steps[running].End();
        Assert.Empty(_events);
    }

    [Fact]
    public void WhenAll_runs_chains_in_parallel_until_all_have_ended()
    {
        StepTask a = CreateStep("a");
        StepTask b = CreateStep("b");
        StepTask c = CreateStep("c");
        Run(TaskChains.WhenAll(a.ContinueWith(b), c));
        // c ends first, yet the value is "b,c": it follows the order of the arguments, not the
        // order of the ends.
        c.End();
        a.End();
        b.End();
        // Only a has a next task, whose start disposes it. The value contains the last task of each chain.
        Assert.Equal(["start a", "start c", "start b", "dispose a", "value b,c", "completed"], _events);
    }

    [Fact]
    public void An_error_in_one_chain_stops_the_others()
    {
        StepTask a = CreateStep("a");
        StepTask b = CreateStep("b");
        StepTask c = CreateStep("c");
        Run(TaskChains.WhenAll(a.ContinueWith(b), c));
        c.Fail("broken");
        // Would start b if the error had not stopped this chain too.
        a.End();
        Assert.Equal(["start a", "start c", "error: broken", "dispose a", "dispose c"], _events);
    }

    [Fact]
    public void A_task_reports_its_start_and_end_once_per_run()
    {
        var task = CreateStep("a");
        _bus.Subscribe<TaskSignal>(signal => _events.Add("signal " + signal.TaskData.IsStarted));
        // The second round shows that a task can be started again after its end, while the
        // repeated End within a round adds neither a signal nor a log line.
        for (int i = 0; i < 2; i++)
        {
            task.Start();
            // Not a whole number on purpose: the log must show 12, where rounding would give 13.
            _clock.Advance(TimeSpan.FromMilliseconds(12.9));
            task.End();
            task.End();
        }
        string[] once = ["signal True", "start a", "signal False"];
        Assert.Equal([.. once, .. once], _events);
        Assert.Equal("TASK_SYSTEM GENERAL TaskStarted|StepTask;a;", _log.Records[0]);
        Assert.Equal("TASK_SYSTEM GENERAL TaskCompleted|StepTask;12;", _log.Records[1]); // In whole milliseconds.
    }

    [Fact]
    public void The_newest_source_of_a_type_provides_the_progress()
    {
        const string noSubtype = "";
        var provider = new ProgressProvider();
        StepTask older = CreateStep("a");
        StepTask newer = CreateStep("b");
        older.Progress = 0.25f;
        newer.Progress = 0.5f;
        // The order of registration decides: the later source hides the earlier one but does not
        // replace it, so 0.25 comes back once the newer one is removed.
        provider.Register(ProgressType.Loading, older);
        provider.Register(ProgressType.Loading, newer);
        Assert.Equal(0.5f, provider.GetProgress(ProgressType.Loading, noSubtype));
        // Null means that no source is registered for this type and subtype, which differs from a
        // progress of 0.
        Assert.Null(provider.GetProgress(ProgressType.Loading, "x"));
        Assert.Null(provider.GetProgress(ProgressType.AuthTask, noSubtype));

        provider.Unregister(ProgressType.Loading, noSubtype); // Removes the newer one.
        Assert.Equal(0.25f, provider.GetProgress(ProgressType.Loading, noSubtype));
        // Removes a given source, whereas the call above names only the subtype and takes the
        // newest.
        provider.Unregister(ProgressType.Loading, older);
        Assert.Null(provider.GetProgress(ProgressType.Loading, noSubtype));
    }
}
