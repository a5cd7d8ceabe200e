/*
 * Tests the check that warns a player before a mission if his heroes are not ready for it. A test
 * changes the heroes' gear or level, or takes a saved game as it is, then runs
 * PrepareToBattleChecker on a mission and reads the outcome from LastCheckData. The checker keeps
 * only its last outcome, so it must be read before the next check. Tests that empty the slots
 * change only the client's heroes, and call RestoreHeroes at the end to match the server again.
 */
namespace Korvo.Tests.Battle;

using Korvo.Battle;
using Korvo.Core;
using Korvo.Game.Player;
using Korvo.Game.Quests;
using Korvo.LocalServer;
using Korvo.Settings.Content;
using static Korvo.Battle.PrepareToBattleChecker.CheckType;

public sealed class ReadinessTests
{
    [Fact]
    public void Players_with_the_expected_gear_get_no_readiness_warning() =>
        PlaySession.New.WithoutWindow.Run(game =>
        {
            // The first gear is good enough for the first mission, but not for the last one of the region.
            var checker = game.GetService<PrepareToBattleChecker>();
            Assert.Equal(None, Check("camp_1_1"));
            Assert.Equal(PowerCheck, Check("camp_1_11"));

            // The account is carried from one mission to the next, so gear from earlier missions
            // stays on the heroes unless a later piece replaces it.
            foreach (var (mission, expected) in BuiltContent.Game.Tables.Battle.Expectations)
            {
                game.Pair.RunTurn(turn =>
                {
                    foreach (var (hero, gear) in expected.Gear)
                        PrepareHero(turn, hero, expected.Level, gear);
                });
                // The mission's name is on both sides so that a failure tells which mission it
                // was.
                Assert.Equal($"{mission}: {None}", $"{mission}: {Check(mission)}");
            }

            PrepareToBattleChecker.CheckType Check(string mission)
            {
                // The client must first take over the changes of the last turn, so the check waits
                // until the game is idle.
                checker.Check(game.WaitForIdle().GetService<CampaignStorage>().FindMissionByName(mission));
                return checker.LastCheckData.FailedCheck;
            }

            static void PrepareHero(Turn turn, string id, int level, List<string> gear)
            {
                // The hero is granted first, because a new account may not have him yet and
                // GetHero needs him.
                turn.Grant(ItemType.UNIT.Of(id));
                var hero = turn.GetHero(id);
                hero.Level = level;
                // Takes the first star whose highest level is enough. With limits of 10 and 20,
                // for example, a hero of level 15 gets the second star. The table must be sorted
                // by level and reach the wanted one.
                hero.Star = turn.Content.Tables.HeroStars.Find(star => star.MaxLevel >= level).Star;
                // The stats are computed after the level and the star are set, since they would
                // otherwise be those of the old values.
                turn.UpdateHeroStats(hero);
                // Leaves out what the hero already wears. Except reads the worn items completely
                // before it returns the first piece, so equipping inside the loop does not disturb
                // it.
                var missing = gear.Except(turn.FindItems(hero.EquippedArtifacts).Select(worn => worn.TemplateId));
                foreach (string piece in missing)
                    turn.EquipItem(id, turn.Grant(ItemType.ITEM.Of(piece))[0].Id);
            }
        });

    [Theory]
    [InlineData("middle", "camp_1_6")]
    [InlineData("late", "camp_3_8")]
    public void The_heroes_of_a_saved_game_are_ready_for_its_next_mission(string saved, string next) =>
        new PlaySession(saved).WithoutWindow.Run(game =>
        {
            var checker = game.GetService<PrepareToBattleChecker>();
            checker.Check(game.GetService<CampaignStorage>().FindMissionByName(next));
            Assert.Equal(None, checker.LastCheckData.FailedCheck);
        });

    [Fact]
    public void The_first_check_that_fails_says_what_is_missing() =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            var checker = game.GetService<PrepareToBattleChecker>();
            var heroes = game.GetService<UnitStorage>().BattleUnits;
            var easy = game.GetService<CampaignStorage>().FindMissionByName("camp_1_1");
            var hard = game.GetService<CampaignStorage>().FindMissionByName("camp_3_8");
            foreach (var slot in heroes.SelectMany(hero => hero.Slots))
            {
                // Both the temporary and the original artifact are removed, so that nothing is
                // left in the slot for the check to count.
                slot.ResetTempArtifact();
                slot.SetOriginalArtifact(null);
            }

            // A hero without open slots counts as ready, and four such heroes are enough. Now there are three.
            foreach (var slot in heroes.Take(3).SelectMany(hero => hero.Slots))
                slot.IsAvailable = false;
            foreach (var slot in heroes.Skip(3).SelectMany(hero => hero.Slots))
                slot.IsAvailable = true;
            Assert.Equal(SlotsCheck, Check(easy));
            // The heroes with open, empty slots are named, in the same order as in the line-up.
            Assert.Equal(heroes.Skip(3).Select(hero => hero.Id), checker.LastCheckData.FailedHeroesId);

            // With four, only their power is left to check.
            foreach (var slot in heroes[3].Slots)
                slot.IsAvailable = false;
            Assert.Equal(None, Check(easy));
            Assert.True(checker.LastCheckData.Result);
            // The same heroes pass for the easy mission, so only the strength of the mission makes
            // the difference.
            Assert.Equal(PowerCheck, Check(hard));

            // A lesson of the tutorial that is not done yet comes before all other checks.
            var lessons = game.GetService<
                SpecialReactiveProperty<ClientConfigs>
            >().Value.TutorialPlayerNotReadyOverrideConfig.Data;
            // The quest must still be open, because a completed one would not hold the mission
            // back.
            string openQuest = game.GetService<QuestData>().AllQuests.First(quest => !quest.IsCompleted).QuestId;
            lessons.Add(
                new()
                {
                    MissionId = hard.MissionId,
                    RequiredQuests = [openQuest],
                    MessageKey = "not_yet",
                }
            );
            // This mission also fails the check of power, as seen above, so the result shows that
            // the lesson is looked at first.
            Assert.Equal(SpecialForTutor, Check(hard));
            Assert.Equal("not_yet", checker.LastCheckData.CustomMessageKey);
            // The entry was added at the end of the config's list, so removing the last one leaves
            // the others as they were.
            lessons.RemoveAt(lessons.Count - 1);
            RestoreHeroes(game);

            PrepareToBattleChecker.CheckType Check(IMission mission)
            {
                checker.Check(mission);
                return checker.LastCheckData.FailedCheck;
            }
        });

    [Fact]
    public void After_going_home_from_the_warning_another_battle_can_start() =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            // Without artifacts the heroes are not ready, which brings up the warning instead of
            // the battle.
            foreach (var slot in game.GetService<UnitStorage>().BattleUnits.SelectMany(hero => hero.Slots))
                slot.SetOriginalArtifact(null);
            game.SendUiMessage("TryStartMission@camp_3_8");
            Assert.Equal("PlayerNotReadyPopupNode", Screen.CurrentNode);
            game.SendUiMessage("GoToHomeScreen");
            // If this stayed true after the player went home, the game would still count a battle
            // as starting.
            Assert.False(game.GetService<BattleStarterController>().BattleStartInProgress.Value);
            RestoreHeroes(game);
        });

    /// <summary>Loads the heroes from the server again, because both sides must agree after a session.</summary>
    static void RestoreHeroes(Driver game) => game.RunTurn(turn => turn.Refresh(Korvo.Remote.RemoteEventName.player));
}
