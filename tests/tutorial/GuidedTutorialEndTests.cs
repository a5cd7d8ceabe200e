/*
 * Checks when a tutorial reports its own quest as complete. The constructor prepares a reply for
 * the completion request and records the name of each request raised as a signal. Completes then
 * starts the quest, runs a lesson bound to it and looks for that request among the recorded names.
 */
namespace Korvo.Tests.Tutorial;

using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.Quests;
using Korvo.Remote;
using Korvo.Tutorial;

/// <summary>Tutorials that end by themselves, together with their quests.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class GuidedTutorialEndTests : SignedInFixture
{
    const string Quest = "quest_tutor_9";

    readonly List<string> _asked = [];

    public GuidedTutorialEndTests()
    {
        _pair.Server.FakeReplies[RemoteEventName.quest_complete] = new QuestCollectModel();
        _pair
            .GetService<GameMessenger>()
            .Subscribe<RequestToServerSignal>(signal => _asked.Add($"{signal.RequestName}"));
    }

    sealed class GearLesson(string hero, List<TargetGearData> requiredGear) : CheckGearTutorial
    {
        protected override string _unitTemplate => hero;
        protected override List<TargetGearData> _targetItems => requiredGear;
    }

    /// <summary>
    /// Can be called several times in one test, because it empties the record and sends the quest
    /// as Started again. Without the clearing, a request from an earlier lesson would count for the
    /// next one.
    /// </summary>
    bool Completes(UberTutorialUnit lesson)
    {
        _asked.Clear();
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
                            QuestId = Quest,
                            CategoryType = "StoryQuests",
                            QuestType = QuestType.Tutorial,
                            Status = QuestStatus.Started,
                        },
                    ],
                }
            );
        // The lesson needs its quest id before it runs, as it may end within the few steps that
        // follow.
        lesson.SetQuestId(Quest);
        TutorialScripts.RunNode(lesson);
        _pair.Step(5);
        return _asked.Contains("quest_complete");
    }

    [Fact]
    public void The_quest_ends_once_all_its_gear_is_equipped()
    {
        var hero = _pair.GetService<UnitStorage>().JoinedUnits[0];
        List<TargetGearData> worn =
        [
            .. hero
                .Slots.Where(slot => slot.OriginalArtifact != null)
                .Select(slot => new TargetGearData(slot.Slot, slot.OriginalArtifact.BaseId)),
        ];
        // With an empty list, the cases below would say nothing about worn gear.
        Assert.NotEmpty(worn);

        var missingRing = new TargetGearData(ArtifactSlot.RING, "jwl_ring_01");
        // Everything he wears plus a ring he lacks: one missing item is enough to keep the quest
        // open.
        Assert.False(Completes(new GearLesson(hero.TemplateId, requiredGear: [.. worn, missingRing])));
        // The gear is right but belongs to another hero template. The last case changes only the
        // hero back and succeeds, so the refusal comes from the hero.
        Assert.False(Completes(new GearLesson("hero_99", requiredGear: worn)));
        Assert.True(Completes(new GearLesson(hero.TemplateId, requiredGear: worn)));
    }

    [Fact]
    public void The_quest_screen_tutorial_completes_immediately() =>
        Assert.True(Completes(new ShowQuestScreenTutorial()));
}
