namespace Korvo.Tests.Tutorial;

using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.DTO;
using Korvo.Game.Quests;
using Korvo.Remote;
using Korvo.Tasks;
using static Korvo.Core.Signals.TutorialSignal.SignalType;

/// <summary>How the quest of a tutorial starts its script, and how the script completes the quest.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class TutorialControllerTests : SignedInFixture
{
    const string Script = "first_steps";

    /// <summary>The ids of the quests whose scripts have run to the end, once for each run.</summary>
    readonly List<string> _finishedRuns = [];

    TutorialController Controller => _pair.GetService<TutorialController>();

    /// <summary>Scripts wait until the start of the game allows them.</summary>
    void AllowTutorials() => Controller.CanExecuteTutorial();

    bool _isGameWaitingForScripts;
    int _endedWaits;

    /// <summary>When the game starts, it waits until there is no script left to load.</summary>
    void StartWaitingForScripts()
    {
        _isGameWaitingForScripts = true;
        Controller.ExecuteAllWaitingTutorials(() =>
        {
            _isGameWaitingForScripts = false;
            _endedWaits++;
        });
    }

    public TutorialControllerTests()
    {
        File.WriteAllText(Path.Combine(Folders.Data, Script + ".script"), "TutorialComplete @QuestId");
        ContentSystem.Provider = new FolderProvider(Folders.Data);
        foreach (var name in new[] { RemoteEventName.quest_complete, RemoteEventName.quest_player_event })
            _pair.Server.FakeReplies[name] = new QuestCollectModel();
        _pair
            .GetService<GameMessenger>()
            .Subscribe<TutorialCompleteSignal>(signal => _finishedRuns.Add(signal.TutorialQuestId));
    }

    void Raise(TutorialSignal.SignalType type, string quest, string script = Script) =>
        _pair.GetService<GameMessenger>().RaiseEvent(new TutorialSignal(type, quest, "uid_" + quest, script));

    void UpdateQuest(QuestStatus status) =>
        _pair
            .GetService<QuestData>()
            .Update(
                new()
                {
                    Quests =
                    [
                        new()
                        {
                            Id = "uid",
                            QuestId = "quest_tutor_7",
                            CategoryType = "StoryQuests",
                            QuestType = QuestType.Tutorial,
                            Status = status,
                            visualScript = Script,
                            isServiceQuest = true,
                        },
                    ],
                }
            );

    [Fact]
    public void The_script_of_a_quest_runs_until_the_server_has_completed_the_quest()
    {
        UpdateQuest(QuestStatus.Started);
        _pair.Step(5);
        Assert.Null(SceneObject.Find(Script)); // The start of the game has not allowed it yet.

        LoadTutorials();
        _pair.Step(2);
        Assert.Same(Scenes.Persistent, SceneObject.Find(Script).Scene);
        Assert.Equal(["uid"], _finishedRuns); // The script has reported to the server that the player is done.

        UpdateQuest(QuestStatus.Completed); // The server's answer.
        Assert.Null(SceneObject.Find(Script));
    }

    /// <summary>The error must not be shown. That would fail here, because there is no window for it.</summary>
    [Fact]
    public void A_lesson_restarts_if_the_server_rejects_its_completion()
    {
        RejectCompletions();
        UpdateQuest(QuestStatus.Started);
        AllowTutorials();
        WaitForFinishedRun(2);
    }

    [Fact]
    public void A_lesson_restarts_if_the_server_rejects_its_completion_after_a_reconnect()
    {
        FinishLesson();
        RejectCompletions();
        Reconnect();
        WaitForFinishedRun(2);
    }

    /// <summary>Runs the lesson once. The server does not reject its completion.</summary>
    void FinishLesson()
    {
        UpdateQuest(QuestStatus.Started);
        AllowTutorials();
        WaitForFinishedRun(1);
        _pair.Step(5);
        Assert.Single(_finishedRuns);
    }

    void WaitForFinishedRun(int number) =>
        _pair.WaitUntil(() => _finishedRuns.Count >= number, $"the end of run {number} of the lesson");

    /// <summary>From now on, the server rejects every completion.</summary>
    void RejectCompletions() =>
        _pair.Server.FakeReplies[RemoteEventName.quest_player_event] = new QuestCollectModel
        {
            Error = "error_quest_not_done",
        };

    /// <summary>Then the client sends the completion again, because the first request may have been lost.</summary>
    void Reconnect() => _pair.GetService<GameMessenger>().RaiseEvent<FastReconnectCompleteSignal>(null);

    /// <summary>If there were two, the end of the quest would remove only one of them.</summary>
    [Fact]
    public void A_completion_rejected_twice_does_not_start_two_scripts()
    {
        FinishLesson();
        RejectCompletions();
        Reconnect();
        Reconnect();
        for (int i = 0; i < 30; i++)
        {
            _pair.Step();
            Assert.InRange(SceneObject.FindActiveComponents<ScriptRunner>().Length, 0, 1);
        }
        Assert.True(_finishedRuns.Count > 1, "The lesson has not restarted.");
    }

    [Fact]
    public void A_tutorial_completion_is_sent_again_after_a_reconnect()
    {
        UpdateQuest(QuestStatus.Started);
        _pair.GetService<GameMessenger>().RaiseEvent(new TutorialCompleteSignal("uid"));
        int WaitAndCountReports() => _pair.Step(5).Log.Count(line => line.Contains("Send quest_player_event"));
        Assert.Equal(1, WaitAndCountReports());

        Reconnect();
        Assert.Equal(2, WaitAndCountReports());

        UpdateQuest(QuestStatus.Completed);
        Reconnect();
        Assert.Equal(2, WaitAndCountReports());
    }

    [Fact]
    public void A_missing_tutorial_script_does_not_block_the_next_one()
    {
        _pair.ExpectsFaults = true;
        Raise(Start, "a", "NoSuchScript");
        Raise(Start, "b", Script);
        LoadTutorials();
        Assert.True(SceneObject.Find(Script));
        Assert.Equal(1, _endedWaits);

        // Now no script is left, not even the missing one.
        StartWaitingForScripts();
        Assert.Equal(2, _endedWaits);
    }

    [Fact]
    public void If_all_tutorial_scripts_are_loaded_the_game_does_not_wait_for_them()
    {
        Raise(Start, "a");
        LoadTutorials();

        StartWaitingForScripts();
        Assert.False(_isGameWaitingForScripts);
    }

    void LoadTutorials()
    {
        StartWaitingForScripts();
        Assert.True(_isGameWaitingForScripts);
        AllowTutorials();
        _pair.WaitUntil(() => !_isGameWaitingForScripts, "the load");
    }

    [Fact]
    public void The_game_neither_awaits_nor_runs_a_script_after_the_end_of_its_quest()
    {
        Raise(Start, "a");
        StartWaitingForScripts();
        _pair.Step(5);
        Assert.True(_isGameWaitingForScripts); // No script is allowed to run yet.

        Raise(End, "a");
        Assert.False(_isGameWaitingForScripts);

        AllowTutorials();
        _pair.Step(5);
        Assert.Null(SceneObject.Find(Script));
    }

    [Fact]
    public void A_script_that_is_being_loaded_does_not_run_after_the_end_of_its_quest()
    {
        Raise(Start, "a");
        StartWaitingForScripts();
        AllowTutorials();
        _pair.StepClient(TimeSpan.FromSeconds(1)); // Begins the load, but does not read the file yet.
        Assert.Contains(_pair.Log, line => line.Contains("Try to create quest " + Script));
        Assert.True(_isGameWaitingForScripts);

        Raise(End, "a");
        _pair.WaitUntil(() => !_isGameWaitingForScripts, "the end of the load").Step(5);
        Assert.Null(SceneObject.Find(Script));
    }

    [Fact]
    public void The_task_for_a_tutorial_completes_the_quest_and_collects_its_reward()
    {
        UpdateQuest(QuestStatus.Started);
        var task = RunCompleteTask("uid");
        Assert.Contains(_pair.Log, line => line.Contains("Send quest_player_event")); // Completes the quest.
        Assert.Contains(_pair.Log, line => line.Contains(RequestForReward));
        Assert.True(task.IsCompleted);
    }

    [Fact]
    public void The_task_for_an_unknown_tutorial_collects_no_reward_and_does_not_count_as_completed()
    {
        UpdateQuest(QuestStatus.Started);
        var task = RunCompleteTask("unknown");
        Assert.DoesNotContain(_pair.Log, line => line.Contains(RequestForReward));
        Assert.False(task.IsCompleted);
    }

    const string RequestForReward = "Send quest_complete";

    TutorialCompleteTask RunCompleteTask(string questId)
    {
        var task = _pair.GetService<TaskFactory>().Create<TutorialCompleteTask>().Init(questId);
        task.Subscribe(_ => { }, error => Assert.Fail($"{error}")); // This also starts the task.
        _pair.Step(10);
        return task;
    }

    /// <summary>The other steps are battles. The game counts them when the battle ends, not here.</summary>
    [Fact]
    public void Analytics_count_the_start_of_the_tutorial_and_its_second_and_fourth_step()
    {
        _services.Start();
        const string StartOfTutorial = "analytics tutorial -1";
        Assert.Equal([StartOfTutorial], StartAndEnd("quest_tutor_1"));
        Assert.Equal(["analytics tutorial 2"], StartAndEnd("quest_tutor_2"));
        Assert.Empty(StartAndEnd("quest_tutor_3")); // A battle.
        Assert.Equal(["analytics tutorial 4"], StartAndEnd("quest_tutor_4"));

        // Other quests with similar names are no steps.
        Assert.Empty(StartAndEnd("quest_tutor_2_ns"));
        Assert.Empty(StartAndEnd("tutor_2"));

        List<string> StartAndEnd(string quest)
        {
            _services.Calls.Clear();
            Raise(Start, quest, script: "");
            Raise(End, quest, script: "");
            return [.. _services.Calls.Where(call => call.StartsWith("analytics tutorial"))];
        }
    }
}
