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

    readonly List<string> _completed = [];

    TutorialController Controller => _pair.GetService<TutorialController>();

    /// <summary>Scripts wait until the start of the game allows them.</summary>
    void AllowTutorials() => Controller.CanExecuteTutorial();

    public TutorialControllerTests()
    {
        File.WriteAllText(Path.Combine(Folders.Data, Script + ".script"), "TutorialComplete @QuestId");
        ContentSystem.Provider = new FolderProvider(Folders.Data);
        foreach (var name in new[] { RemoteEventName.quest_complete, RemoteEventName.quest_player_event })
            _pair.Server.FakeReplies[name] = new QuestCollectModel();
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
    public void A_quest_runs_its_script_which_completes_it()
    {
        _pair
            .GetService<GameMessenger>()
            .Subscribe<TutorialCompleteSignal>(signal => _completed.Add(signal.TutorialQuestId));
        UpdateQuest(QuestStatus.Started);
        _pair.Step(5);
        Assert.Null(SceneObject.Find(Script)); // The start of the game has not allowed it yet.

        bool isLoaded = false;
        AllowTutorials();
        Controller.ExecuteAllWaitingTutorials(() => isLoaded = true);
        _pair.WaitUntil(() => isLoaded, "the load").Step(2);
        Assert.Same(Scenes.Persistent, SceneObject.Find(Script).Scene);
        Assert.Equal(["uid"], _completed);

        UpdateQuest(QuestStatus.Completed);
        Assert.Null(SceneObject.Find(Script));
    }

    /// <summary>The error must not be shown. That would fail here, because there is no window for it.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_lesson_restarts_if_the_server_rejects_its_completion(bool isRejectedAfterReconnect)
    {
        _pair
            .GetService<GameMessenger>()
            .Subscribe<TutorialCompleteSignal>(signal => _completed.Add(signal.TutorialQuestId));
        UpdateQuest(QuestStatus.Started);
        if (!isRejectedAfterReconnect)
            Refuse();
        AllowTutorials();
        _pair.WaitUntil(() => _completed.Count > 0, "the lesson").Step(5);

        if (isRejectedAfterReconnect)
        {
            Refuse();
            _pair.GetService<GameMessenger>().RaiseEvent<FastReconnectCompleteSignal>(null);
        }
        _pair.WaitUntil(() => _completed.Count > 1, "the second lesson");
    }

    void Refuse() =>
        _pair.Server.FakeReplies[RemoteEventName.quest_player_event] = new QuestCollectModel
        {
            Error = "error_quest_not_done",
        };

    /// <summary>With two scripts, the end of the quest would remove only one of them.</summary>
    [Fact]
    public void A_lesson_rejected_twice_restarts_only_once()
    {
        UpdateQuest(QuestStatus.Started);
        AllowTutorials();
        _pair.WaitUntil(() => SceneObject.Find(Script), "the lesson").Step(5);

        // After each reconnect, the completion is sent again.
        Refuse();
        for (int i = 0; i < 2; i++)
            _pair.GetService<GameMessenger>().RaiseEvent<FastReconnectCompleteSignal>(null);
        for (int i = 0; i < 30; i++)
        {
            _pair.Step();
            Assert.InRange(SceneObject.FindActiveComponents<ScriptRunner>().Length, 0, 1);
        }
    }

    [Fact]
    public void A_tutorial_completion_is_sent_again_after_a_reconnect()
    {
        UpdateQuest(QuestStatus.Started);
        _pair.GetService<GameMessenger>().RaiseEvent(new TutorialCompleteSignal("uid"));
        int CountSentEvents() => _pair.Step(5).Log.Count(line => line.Contains("Send quest_player_event"));
        Assert.Equal(1, CountSentEvents());

        _pair.GetService<GameMessenger>().RaiseEvent<FastReconnectCompleteSignal>(null);
        Assert.Equal(2, CountSentEvents());

        UpdateQuest(QuestStatus.Completed);
        _pair.GetService<GameMessenger>().RaiseEvent<FastReconnectCompleteSignal>(null);
        Assert.Equal(2, CountSentEvents());
    }

    [Fact]
    public void Tutorial_scripts_load_in_sequence_and_a_missing_one_blocks_no_others()
    {
        _pair.ExpectsFaults = true;
        Raise(Start, "a", "NoSuchScript");
        Raise(Start, "b");
        int calls = 0;
        Controller.ExecuteAllWaitingTutorials(() => calls++);
        AllowTutorials();
        _pair.WaitUntil(() => calls > 0, "the load");
        Assert.True(SceneObject.Find(Script));

        // Now no script is waiting.
        Controller.ExecuteAllWaitingTutorials(() => calls++);
        Assert.Equal(2, calls);
    }

    [Theory]
    [InlineData(false)] // It still waits.
    [InlineData(true)]
    public void The_script_of_an_ended_quest_is_removed(bool isLoading)
    {
        bool isLoaded = false;
        Raise(Start, "a");
        Controller.ExecuteAllWaitingTutorials(() => isLoaded = true);
        if (isLoading)
            AllowTutorials();
        _pair.StepClient(TimeSpan.FromSeconds(1));

        Raise(End, "a");
        AllowTutorials();
        _pair.WaitUntil(() => isLoaded, "the end of the wait").Step(5);
        Assert.Null(SceneObject.Find(Script));
    }

    [Theory]
    [InlineData("uid", true)]
    [InlineData("lost", false)]
    public void A_task_can_wait_for_the_reward_of_a_lesson(string quest, bool isDone)
    {
        UpdateQuest(QuestStatus.Started);
        var task = _pair.GetService<TaskFactory>().Create<TutorialCompleteTask>().Init(quest);
        task.Subscribe(_ => { }, error => Assert.Fail($"{error}"));
        _pair.Step(10);
        Assert.Equal(isDone, task.IsCompleted);
        Assert.Equal(isDone, _pair.Log.Exists(line => line.Contains("Send quest_complete")));
    }

    [Fact]
    public void Analytics_count_the_first_tutorial_steps()
    {
        _services.Start();
        Assert.Equal(["analytics tutorial -1"], StartAndEnd("quest_tutor_1")); // The start of the tutorial.
        Assert.Equal(["analytics tutorial 2"], StartAndEnd("quest_tutor_2"));
        Assert.Empty(StartAndEnd("quest_tutor_3"));
        Assert.Equal(["analytics tutorial 4"], StartAndEnd("quest_tutor_4"));

        // These are no steps.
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
