namespace Korvo.Tests.Tutorial;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.Quests;
using Korvo.Presentation;

/// <summary>The whole tutorial, played by someone who does only what it shows.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class FirstHourTests
{
    public static TheoryData<string> Lessons => [.. TutorialLessons.GetLessonIds(BuiltContent.Game)];

    [Trait("Takes", "long")]
    [Fact]
    public void Following_the_tutorial_completes_all_lessons() =>
        PlaySession.First.Run(game =>
        {
            var tutorialPlayer = new TutorialPlayer(game, "First hour");
            tutorialPlayer.FollowUntil(() => TutorialLessons.AreAllCompleted(game.GetService<QuestData>()));
            Assert.InRange(tutorialPlayer.TextsBeforeFirstAction, 1, 3);
            // The lessons have moved the camera. At its first position, the craft slots do not cover any sign.
            var first = SceneObject.FindActiveComponents<CameraDirectorCity>()[0].GetPoint(CameraPointType.CityCenter);
            Assert.Equal(first.GetScreenPose().Position.X, Camera.Main.Transform.Position.X, 0.01f);
        });

    /// <param name="steps">
    /// The buttons that the player presses. He must press each only once, however late the replies arrive.
    /// </param>
    [Theory]
    [InlineData(
        "tutor_craft",
        "quest_tutor_3",
        "OpenCraftButton Shadow close ShowSpeedUpButton InstantCraftButton"
            + " ShowRequestDetails HighRequestPriceButton ConfirmRequestPriceButton heroes  GearSlot ShelfGear EquipButton"
    )]
    [InlineData(
        "tutor_role",
        "tutor_mission_1",
        "heroes  GearSlot ShelfGear EquipButton GearSlot ShelfGear EquipButton"
    )]
    [InlineData("tutor_mission_1", "tutor_mission_2", "to battle Campaign pay start")]
    public void On_a_slow_connection_no_tutorial_step_is_shown_twice(string lesson, string next, string steps)
    {
        using var pair = TutorialLessons.StartAtLesson(lesson);
        var game = new Driver(pair.StartGame()).WaitForIdle();
        pair.Server.Delay = TimeSpan.FromSeconds(3);
        // Tests with luck, which could make the shield rarer than its buyer requests.
        pair.Server.Game.Random = new ScriptedRandom([.. Enumerable.Repeat(true, 20)]);
        var quests = game.GetService<QuestData>();
        var tutorialPlayer = new TutorialPlayer(game).FollowUntil(() => quests.GetQuest(next) != null);
        Assert.Equal(steps, string.Join(' ', tutorialPlayer.TappedButtons));
        PlaySession.ThrowOnLoggedErrors(pair);
    }

    /// <summary>The player has closed the game in the middle of the tutorial.</summary>
    [Theory, MemberData(nameof(Lessons))]
    public void Every_lesson_can_be_restarted(string lesson)
    {
        using var pair = TutorialLessons.StartAtLesson(lesson);
        var game = new Driver(pair.StartGame()).WaitForIdle();
        var quests = game.GetService<QuestData>();
        // A player who is already at home does not need this lesson.
        if (lesson != "tutor_home")
            Assert.NotNull(quests.GetQuest(lesson));
        new TutorialPlayer(game).FollowUntil(() => quests.GetQuest(lesson) == null);
        pair.Step(100);
        PlaySession.ThrowOnLoggedErrors(pair);
        ConsistencyCheck.Check(pair);
    }
}
