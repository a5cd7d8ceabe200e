namespace Korvo.Tests.Tutorial;

using System.Numerics;
using Korvo.Engine;
using Korvo.Game.Quests;
using Korvo.LocalServer;
using Korvo.Remote;
using Korvo.Tasks;
using Korvo.UI;

/// <summary>A lesson continues after any interruption, and never locks the player in.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class InterruptedLessonTests
{
    static readonly TimeSpan Moment = TimeSpan.FromSeconds(1);

    /// <summary>The game restarts after every step that the player does for the first time.</summary>
    [Trait("Takes", "long")]
    [Fact]
    public void The_tutorial_can_be_completed_with_a_restart_at_every_step() =>
        InterruptEachStep("restart", game => game.GetService<TaskFactory>().Create<RestartTask>().Start());

    [Fact]
    public void The_tutorial_can_be_completed_with_a_lost_connection_at_every_step() =>
        InterruptEachStep("cut", game => game.Pair.Server.Connections[^1].Close());

    [Fact]
    public void The_tutorial_can_be_completed_despite_random_taps_and_window_sizes()
    {
        var dice = new Random(1);
        var sizes = new Queue<(int, int)>([(1024, 768), (2560, 1080), (1280, 720)]);
        InterruptEachStep(
            "change of the window with random taps",
            game =>
            {
                var (width, height) = sizes.Dequeue();
                sizes.Enqueue((width, height));
                game.Resize(width, height);
                for (int i = 0; i < 3; i++)
                    game.TapWithoutWaiting(new Vector2(dice.Next(width), dice.Next(height))).Wait(Moment / 2);
            },
            canOpenOtherScreens: true
        );
    }

    [Fact]
    public void The_first_forged_sword_is_shown_again_after_a_restart()
    {
        const string Reward = "MiniGameRewardPopupNode";
        using var pair = TutorialLessons.StartAtLesson("tutor_forge");
        var game = new Driver(pair.StartGame()).WaitForIdle();
        new TutorialPlayer(game).FollowUntil(() => Screen.CurrentNode == Reward);
        pair.RestartClient().StartGame();

        // The player must not have to forge a second sword first.
        new TutorialPlayer(game.WaitForIdle()).FollowUntil(() =>
            Screen.CurrentNode is Reward or ForgeActions.ForgeNode
        );
        Assert.Equal(Reward, Screen.CurrentNode);

        // The lesson can still be completed.
        var quests = game.GetService<QuestData>();
        new TutorialPlayer(game).FollowUntil(() => quests.GetQuest("tutor_forge") == null);
    }

    /// <summary>In this lesson, the button that leaves the result opens the town, and so must the key.</summary>
    [Fact]
    public void Leaving_the_first_victory_with_Escape_continues_the_tutorial() =>
        PlaySession.First.WithoutWindow.Run(game =>
        {
            new TutorialPlayer(game).FollowUntil(() => BattleActions.IsResultShown);
            const double reveal = 3;
            game.WaitForResult().Wait(reveal).ExpectVisible("Wood").ExpectVisible("10/40").GoBack();
            game.WaitUntil(() => game.GetService<QuestData>().GetQuest("tutor_forge") != null, "the next lesson")
                .ReturnToTown();
        });

    /// <summary>The next try can succeed, for example if the disk is no longer full, or the reply was lost.</summary>
    [Theory]
    [InlineData("quest_tutor_1", "error_disk_full")]
    [InlineData("quest_tutor_1", null)]
    [InlineData("quest_tutor_3", "error_disk_full")]
    [InlineData("quest_tutor_3", null)]
    public void A_tutorial_battle_that_was_refused_can_be_started_again(string lesson, string refusal)
    {
        using var pair = TutorialLessons.StartAtLesson(lesson);
        var game = new Driver(pair.StartGame()).WaitForIdle();
        if (refusal == null)
            pair.Server.FakeReplies[RemoteEventName.try_battle_start] = null; // The reply is lost.
        else
            pair.Server.Game.FailNextRequest(RemoteEventName.try_battle_start, refusal);
        new TutorialPlayer(game).FollowUntil(() => DialogWindow.IsAnyShowed);
        Assert.NotEqual("PreBattleScreen", Screen.CurrentNode); // The battle has not started.

        pair.Server.FakeReplies.Clear();
        game.Tap("OK");
        new TutorialPlayer(game).FollowUntil(() => Screen.CurrentNode == "PreBattleScreen");
    }

    /// <summary>A battle closes everything that was open over the town.</summary>
    [Theory]
    [InlineData("tutor_school")]
    [InlineData("tutor_research")]
    public void After_a_battle_outside_the_lesson_its_hint_is_shown_again(string lesson)
    {
        using var pair = TutorialLessons.StartAtLesson(lesson);
        var game = new Driver(pair.StartGame()).WaitForIdle();
        new TutorialPlayer(game).FollowUntil(() =>
            Screen.CurrentNode == Driver.TownNode && TutorialPlayer.HighlightedPoint != null
        );
        game.StartBattle("camp_1_1").GiveUp().ReturnToTown().Wait(Moment);
        Assert.NotNull(TutorialPlayer.HighlightedPoint);
    }

    /// <summary>Otherwise, the lesson would wait forever for something that has already happened.</summary>
    [Theory]
    [InlineData("tutor_craft", "TakeCraftButton")]
    [InlineData("tutor_sell", "ShowRequestDetails", "ConfirmRequestPriceButton")]
    [InlineData("tutor_quests", "Quests")]
    public void Acting_before_the_tutorial_text_ends_still_completes_the_lesson(string lesson, params string[] buttons)
    {
        using var pair = TutorialLessons.StartAtLesson(lesson);
        if (lesson == "tutor_craft")
            pair.Server.Game.RunTurn(
                pair.GuestId,
                turn =>
                {
                    turn.ExecuteRequest(RemoteEventName.craft_start, new CraftRequestDto { CraftId = "make_shield_1" });
                    turn.AddProgress(
                        turn.Account.RunningCrafts[0],
                        turn.Account.RunningCrafts[0].Record.TotalProgressNeed
                    );
                    // The sword would have used a plank too.
                    turn.SpendItem(turn.Account.Inventory.Find(item => item.TemplateId == "plank").Id);
                }
            );
        var game = new Driver(pair.StartGame());
        foreach (string button in buttons)
        {
            pair.WaitUntil(
                () => Screen.FindObjects(button) is [var found, ..] && Screen.FindClickPoint(found) != null,
                button
            );
            // The player is faster than the text here, so he clicks even if the button does not accept taps yet.
            if (Screen.FindObjects(button)[0].GetComponent<Button>() is { AcceptsTaps: false } early)
                early.Click();
            else
                game.TapWithoutWaiting(button);
        }
        var quests = game.GetService<QuestData>();
        pair.WaitUntil(() => quests.GetQuest(lesson) == null, "the end of the lesson");
    }

    [Fact]
    public void After_two_missions_won_ahead_the_tutorial_leads_to_the_map_for_the_third() =>
        FollowAfterVictories(2, _ => Screen.CurrentNode == "MapScreenNode");

    [Fact]
    public void After_four_missions_won_ahead_the_tutorial_continues_with_the_school() =>
        FollowAfterVictories(4, game => game.GetService<QuestData>().GetQuest("tutor_school") != null);

    /// <summary>
    /// Wins the first missions before the lesson about the shield, and then follows the tutorial. The next lesson begins
    /// where that one has led the player: beside a hero.
    /// </summary>
    static void FollowAfterVictories(int count, Func<Driver, bool> condition)
    {
        using var pair = TutorialLessons.StartAtLesson("tutor_shield");
        var game = new Driver(pair.StartGame()).WaitForIdle();
        game.RunTurn(turn =>
        {
            for (int i = 1; i <= count; i++)
                turn.GrantMissionVictory(turn.Config.GetMission($"camp_1_{i}"), []);
        });
        new TutorialPlayer(game).FollowUntil(() => condition(game));
    }

    [Fact]
    public void Leaving_the_map_with_Escape_continues_the_tutorial()
    {
        using var pair = TutorialLessons.StartAtLesson("tutor_mission_4");
        var game = new Driver(pair.StartGame()).WaitForIdle();
        new TutorialPlayer(game).FollowUntil(() => Screen.CurrentNode == "MapScreenNode");

        // As if he had come back to the map after winning the battle of this lesson.
        game.RunTurn(turn => turn.GrantMissionVictory(turn.Config.GetMission("camp_1_4"), []));
        Assert.Equal("MapScreenNode", Screen.CurrentNode);

        game.GoBack(); // Presses Escape.
        var quests = game.GetService<QuestData>();
        new TutorialPlayer(game).FollowUntil(() => quests.GetQuest("tutor_school") != null);
    }

    /// <summary>The lesson must wait then, because the windows that it would point at are closing.</summary>
    [Fact]
    public void A_restart_while_a_lesson_continues_causes_no_errors()
    {
        using var pair = TutorialLessons.StartAtLesson("tutor_research");
        var game = new Driver(pair.StartGame()).WaitForIdle();
        new TutorialPlayer(game).FollowUntil(() =>
            Screen.CurrentNode == "BaseBuildingScreenNode" && TutorialPlayer.HighlightedPoint != null
        );

        game.TapWithoutWaiting("close"); // The lesson would now continue in the town.
        game.GetService<TaskFactory>().Create<RestartTask>().Start();
        pair.Step(5).WaitForTown();
        PlaySession.ThrowOnLoggedErrors(pair);
    }

    /// <summary>An open list would cover what the tutorial is about to point at.</summary>
    [Fact]
    public void An_open_list_of_resources_closes_before_the_tutorial_shows_a_hint()
    {
        using var pair = TutorialLessons.StartAtLesson("tutor_research");
        var game = new Driver(pair.StartGame());
        game.Resize(1024, 768); // In a small window, the list covers more of the town.
        game.TapWithoutWaiting("opener");
        var list = SceneObject.FindActiveComponents<ResourcesListWidget>().Single();
        Assert.True(list.IsOpen);

        bool IsHintShownInTown() => Screen.CurrentNode == Driver.TownNode && TutorialPlayer.HighlightedPoint != null;
        new TutorialPlayer(game).FollowUntil(IsHintShownInTown);
        Assert.False(list.IsOpen);
    }

    /// <summary>Plays the whole tutorial, and interrupts it after each step that is new.</summary>
    /// <param name="name">What the interruption is called if the test fails.</param>
    /// <param name="canOpenOtherScreens">
    /// Whether the interruption may open something else in the town, so that the player must go back himself.
    /// </param>
    static void InterruptEachStep(string name, Action<Driver> interrupt, bool canOpenOtherScreens = false) =>
        PlaySession.First.WithoutWindow.Run(game =>
        {
            var tutorialPlayer = new TutorialPlayer(game);
            var known = new HashSet<string>();
            var trail = new List<string>();
            string done = null;
            int idle = 0;
            tutorialPlayer.StepStarting += what => done = $"{GetLessonId(game)} {what}";
            try
            {
                tutorialPlayer.FollowUntil(() =>
                {
                    if (done != null && known.Add(done))
                    {
                        trail.Add(done);
                        interrupt(game);
                        game.WaitForRecovery();
                    }
                    idle = done == null ? idle + 1 : 0;
                    if (
                        canOpenOtherScreens
                        && idle > 40
                        && Screen.CurrentNode != Driver.TownNode
                        && Scenes.Find("Scene_City") != null
                    )
                        game.ReturnToTown();
                    done = null;
                    return TutorialLessons.AreAllCompleted(game.GetService<QuestData>());
                });
            }
            catch (PlayException e)
            {
                Assert.Fail($"After a {name} at \"{trail.LastOrDefault()}\" (step {trail.Count}): {e.Message}");
            }
        });

    static string GetLessonId(Driver game) =>
        game.GetService<QuestData>()
            .AllQuests.Find(quest => quest is TutorialQuest { IsCompleted: false, IsCollected: false })
            ?.QuestId;
}
