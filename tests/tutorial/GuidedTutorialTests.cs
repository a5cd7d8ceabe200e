/*
 * Plays single tutorials in a running game and checks the hints they show, the actions they block
 * and what they leave behind. PlaySession supplies a game at the New, Middle or Late stage,
 * TutorialScripts starts the lesson, and a TutorialPlayer taps what is highlighted until a
 * condition holds. Other tests drive the game directly, to see how a lesson reacts when the player
 * strays from it or when it is destroyed early. Screen and the highlight of TutorialPlayer are
 * static, so only one game may run at a time; xUnit runs the tests of one collection one after
 * another.
 */
namespace Korvo.Tests.Tutorial;

using System.Numerics;
using Korvo.Battle.WorldSpace;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.Craft;
using Korvo.Game.DTO;
using Korvo.Game.ItemRequests;
using Korvo.Game.Player;
using Korvo.Game.ProfileWindow;
using Korvo.Tutorial;
using Korvo.UI;

/// <summary>Tutorials that follow the player's actions, played by someone who does only what they show.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class GuidedTutorialTests
{
    const string Town = "TownScreenNode";
    static readonly TimeSpan Moment = TimeSpan.FromSeconds(1);

    [Theory]
    [InlineData("yes")]
    [InlineData("no")]
    public void The_craft_tutorial_covers_starting_speeding_up_and_collecting(string isHard) =>
        PlaySession.New.WithoutWindow.Run(game =>
        {
            // The hint on the craft screen waits for this recipe to be selected. The test about a
            // waiting hint leaves this call out and sees no highlight there.
            game.GetService<CraftStorage>().SelectTargetRecipe("make_plank");
            TutorialScripts.Run($"BaseCratTutorial make_plank plank IsHard={isHard}");
            var tutorialPlayer = new TutorialPlayer(game);
            bool isTaken = false;
            // The subscription has to exist before the player starts, since the signal arrives
            // while he is following the hints.
            game.GetService<GameMessenger>().Subscribe<CraftReceivedCompleteSignal>(_ => isTaken = true);
            tutorialPlayer.FollowUntil(() => isTaken);
            Assert.Equal(
                "OpenCraftButton Shadow close ShowSpeedUpButton InstantCraftButton",
                string.Join(' ', tutorialPlayer.TappedButtons)
            );
            game.Wait(1);
            Assert.Null(TutorialPlayer.HighlightedPoint);
            game.Tap("Storage");
            // Leaving the town shows that the finished lesson no longer blocks ordinary taps.
            Assert.NotEqual(Town, Screen.CurrentNode);
        });

    [Fact]
    public void After_the_forging_tutorial_the_item_can_be_collected() =>
        PlaySession.Middle.WithoutWindow.Run(game =>
        {
            game.GetService<CraftStorage>().SelectTargetRecipe("make_mace_1");
            TutorialScripts.Run("BaseMiniGameTutorial make_mace_1 wpn_hammer_tank_01");
            // The player is led only as far as the forge. The work there is done by the test, and
            // the lesson must still let the reward be taken.
            var tutorialPlayer = new TutorialPlayer(game).FollowUntil(() =>
                Screen.CurrentNode == ForgeActions.ForgeNode
            );
            game.WaitForForge().DoForgeWork().WaitForIdle();
            Assert.Equal(ForgeActions.RewardNode, Screen.CurrentNode);
            // The first tap removes the blocker, which has nothing to protect any more.
            game.Tap("Take").ReturnToTown().Tap("Storage").Tap("Storage");
            Assert.NotEqual(Town, Screen.CurrentNode);
        });

    /// <summary>
    /// Finds a buyer whose single item is in reach and whose price can still be raised, as the
    /// sales and haggling lessons need all of this. A house without a request does not match the
    /// pattern and is skipped. First throws if no house is left.
    /// </summary>
    static CityHouse FindHouseWithBuyer(Driver game) =>
        game.GetService<PlayerHouses>()
            .AllHouses.First(house =>
                house.ItemRequestData
                    is { IsCanBeCompleted: true, IsRequestForManyItems: false, IsCanMakeDealBetter: true }
            );

    [Theory]
    [InlineData("yes")]
    [InlineData("no")]
    public void The_sales_tutorial_raises_the_price_before_selling(string isHard) =>
        PlaySession.Middle.Run(game =>
        {
            var house = FindHouseWithBuyer(game);
            bool isSold = false;
            game.GetService<GameMessenger>().Subscribe<RequestCompleteSignal>(_ => isSold = true);
            // The script names the house by its type, so the lesson concerns the same buyer that
            // was just found.
            TutorialScripts.Run($"CraftSell {house.Type} yes {isHard}");
            var tutorialPlayer = new TutorialPlayer(game, "Lesson sale " + isHard).FollowUntil(() => isSold);
            Assert.Equal(
                "ShowRequestDetails HighRequestPriceButton ConfirmRequestPriceButton",
                string.Join(' ', tutorialPlayer.TappedButtons)
            );
            game.Wait(Moment).ReturnToTown();
            Assert.Null(TutorialPlayer.HighlightedPoint);
        });

    /// <summary>A lesson about the item that a citizen is requesting now.</summary>
    sealed class AnyRequest(string item) : BaseItemRequestTutorial
    {
        protected override string _targetItemTemplate => item;
    }

    [Fact]
    public void The_haggling_tutorial_allows_no_other_action() =>
        PlaySession.Middle.Run(game =>
        {
            // The node is kept because this test ends the lesson itself with Dispose, without
            // completing the sale.
            var lesson = TutorialScripts.RunNode(
                new AnyRequest(FindHouseWithBuyer(game).ItemRequestData.RequestedItem.BaseId)
            );
            var tutorialPlayer = new TutorialPlayer(game, "Lesson haggling").FollowUntil(() =>
                Screen.CurrentNode == "ItemRequestScreenNode"
            );
            // Tapping the wrong button first must only show the notification. The highlight stays
            // on the higher price until that is tapped, then moves to the confirmation.
            game.Wait(Moment)
                .Tap("ConfirmRequestPriceButton")
                .ExpectVisible("notifications.not_available_in_tutorial".Translate());
            Assert.Equal("HighRequestPriceButton", TutorialPlayer.HighlightedName);
            game.Tap("HighRequestPriceButton").Wait(Moment);
            Assert.Equal("ConfirmRequestPriceButton", TutorialPlayer.HighlightedName);

            lesson.Dispose();
            // The lesson's restrictions are stored in the shared cache, where they would go on
            // limiting requests if Dispose left them there.
            Assert.Null(
                game.GetService<CacheDataController>().GetData<ItemRequestRestrictions>("cache_ItemRequestRestrictions")
            );
        });

    [Theory]
    [InlineData("EquipShieldTutorial", "arm_shield_02", true)]
    [InlineData("ChangeUnitRoleTutorial", "wpn_hammer_tank_02 arm_shield_02", false)]
    public void The_equipment_tutorials_equip_the_shown_items(string lesson, string items, bool locksOtherSlots) =>
        PlaySession.Late.Run(game =>
        {
            var worn = new List<string>();
            var slots = game.GetService<UnitStorage>().BattleUnits.SelectMany(hero => hero.Slots).ToArray();
            game.GetService<GameMessenger>()
                .Subscribe<HeroEquipSignal>(signal =>
                    worn.Add(game.GetService<ArtifactsStorage>().GetArtifactByUID(signal.ArtifactId).BaseId)
                );

            var script = TutorialScripts.Run(lesson);
            game.Pair.Step(3);
            // With locksOtherSlots, one slot among all battle heroes stays open: of 12 slots, 11
            // would be locked. Otherwise none may be locked.
            Assert.Equal(locksOtherSlots ? slots.Length - 1 : 0, slots.Count(slot => slot.IsTutorialLock));

            // Waits for one equip signal per listed item, so "wpn_hammer_tank_02 arm_shield_02"
            // needs two. The comparison below also fixes their order.
            new TutorialPlayer(game, "Lesson " + lesson).FollowUntil(() => worn.Count == items.Split(' ').Length);
            Assert.Equal(items, string.Join(' ', worn));

            script.Destroy();
            // The array was taken before the lesson began, so the same slots are examined before
            // and after.
            Assert.DoesNotContain(slots, slot => slot.IsTutorialLock);
        });

    [Fact]
    public void The_mission_tutorial_leads_into_the_first_battle() =>
        PlaySession.New.Run(game =>
        {
            TutorialScripts.Run("BattleMissionTutorial_1_1");
            new TutorialPlayer(game, "Lesson mission").FollowUntil(() => Screen.CurrentNode == "PreBattleScreen");
        });

    [Fact]
    public void Placing_a_hero_on_another_cell_still_continues_the_tutorial() =>
        PlaySession.New.WithoutWindow.Run(game =>
        {
            TutorialScripts.Run("WayOnTutorial");
            game.StartBattle("camp_1_1").WaitForPlacement();
            // Copied first, because placing heroes during the loop may change the ghosts.
            var heroes = PlacementActions.Ghosts.Ghosts.ToArray();
            foreach (var hero in heroes)
            {
                // The hint moves from the card to a cell, again and again.
                var card = Driver.GetScreenPoint(PlacementActions.Ghosts.GetGhostCard(hero.UnitId).Object);
                // Starts at the largest value, so the range check fails if no hint ever appears.
                float nearest = float.MaxValue;
                // Watches all 300 frames and keeps the smallest distance, because the hint is near
                // the card for only part of its way. Frames without a hint are skipped.
                for (int frames = 0; frames < 300; frames++)
                {
                    if (TutorialPlayer.HighlightedPoint is { } tip)
                        nearest = Math.Min(nearest, Vector2.Distance(tip, card));
                    game.Pair.Step();
                }
                Assert.InRange(nearest, 0, 50);
                // Takes the first cell that accepts a hero, whatever cell the hint shows. The next
                // round then proves that the tutorial went on, as the hint has to reach the next
                // hero's card.
                game.PlaceHero(
                    hero,
                    WorldGrid.AllCells(PlacementActions.Grid.GridSize).First(PlacementActions.Ghosts.CheckCellToSpawn)
                );
            }
        });

    [Fact]
    public void The_swap_tutorial_replaces_one_of_two_archers_with_a_warrior() =>
        PlaySession.Late.Run(game =>
        {
            TutorialScripts.Run("SwapUnitsInBattleTutorial");
            game.StartBattle("camp_1_6").WaitForPlacement();
            // The hand is judged by its opacity: 0 means hidden, anything above means shown.
            var hand = game.GetService<SpecialReactiveProperty<TutorialObject>>()
                .Value.HandPointer.GetComponent<CanvasGroup>();
            // The array keeps hold of these two after they are placed. UnplacedHeroes is read
            // again later, and the cell of the first archer is needed then.
            var archers = PlacementActions
                .UnplacedHeroes.Where(hero => hero.PlayerUnit.ClassRole.Id == "role_archer")
                .Take(2)
                .ToArray();
            foreach (var archer in archers)
            {
                // Checked before each placement, so the hand must stay hidden with no archer and
                // with one archer on the field. It may appear only after the second.
                Assert.Equal(0, hand.Alpha);
                game.PlaceHero(
                    archer,
                    WorldGrid.AllCells(PlacementActions.Grid.GridSize).First(PlacementActions.Ghosts.CheckCellToSpawn)
                );
            }
            game.Wait(Moment).CheckScreen("Lesson swap");
            Assert.True(hand.Alpha > 0);
            // Going back while the hint is visible must not leave the battle preparation, or the
            // swap below could not take place.
            game.GoBack();
            Assert.Equal("PreBattleScreen", Screen.CurrentNode);

            // Puts the warrior on the cell held by the first archer, which is the swap the lesson
            // waits for. The hand must then disappear.
            game.PlaceHero(
                    PlacementActions.UnplacedHeroes.First(hero => hero.PlayerUnit.ClassRole.Id == "role_warrior"),
                    PlacementActions.GetCell(archers[0])
                )
                .Wait(Moment);
            Assert.Equal(0, hand.Alpha);
        });

    [Fact]
    public void Ending_a_lesson_removes_only_its_own_slot_locks() =>
        PlaySession.Middle.WithoutWindow.Run(game =>
        {
            var slots = game.GetService<UnitStorage>().BattleUnits.SelectMany(hero => hero.Slots).ToArray();
            // After the lesson, the script waits for MergeModeChanged and jumps back to its label.
            // The lesson can thus run repeatedly within one script, and each run has to give back
            // the locks it took.
            var script = TutorialScripts.Run(
                """
                lesson: EquipMaceTutorial
                UIEventTrigger MergeModeChanged
                go lesson
                """
            );
            game.Pair.Step(3);
            game.SendUiMessage("MergeModeChanged").SendUiMessage("MergeModeChanged"); // Starts the lesson again.
            script.Destroy();
            // This alone would not reveal a slot unlocked too often, since such a slot also reads
            // as unlocked. The loop below tests for that.
            Assert.DoesNotContain(slots, slot => slot.IsTutorialLock);

            // Locks are counted. If a slot was unlocked too often, the next lock has no effect.
            foreach (var slot in slots)
                slot.IsTutorialLock = true;
            // A count left at -1 would rise only to 0 here, and the slot would still read as
            // unlocked.
            Assert.All(slots, slot => Assert.True(slot.IsTutorialLock));
        });

    [Fact]
    public void A_hint_waiting_for_its_target_ends_with_its_lesson() =>
        PlaySession.New.WithoutWindow.Run(game =>
        {
            // The target recipe is deliberately not selected beforehand, so the lesson reaches the
            // craft screen and has nothing to point at.
            var script = TutorialScripts.Run("BaseCratTutorial make_plank plank");
            var tutorialPlayer = new TutorialPlayer(game).FollowUntil(() => Screen.CurrentNode == "CraftScreenNode");
            game.Wait(Moment);
            Assert.Null(TutorialPlayer.HighlightedPoint); // Another recipe is selected.
            script.Destroy();
            // The script is destroyed while its hint is still waiting. Choosing something else on
            // the craft screen must not bring the hint up afterwards, and the screen must close
            // normally.
            game.Tap("Sawmill").Wait(Moment);
            Assert.Null(TutorialPlayer.HighlightedPoint);
            game.Tap("close");
            Assert.Equal(Town, Screen.CurrentNode);
        });

    [Fact]
    public void The_quest_tutorial_leads_to_the_quest_screen() =>
        PlaySession.Middle.Run(game =>
        {
            TutorialScripts.Run("ShowQuestButtonTutorial");
            new TutorialPlayer(game, "Lesson quests").FollowUntil(() => Screen.CurrentNode == "QuestScreenNode");
        });

    [Fact]
    public void The_map_tutorial_leads_back_to_the_town() =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            // Opens the map by message and lets it settle, so that the lesson starts on the screen
            // it is meant to close.
            game.SendUiMessage("show_map_screen_node").Wait(Moment);
            TutorialScripts.Run("CloseMapTutorial");
            var tutorialPlayer = new TutorialPlayer(game).FollowUntil(() => Screen.CurrentNode == Town);
            Assert.Equal("CloseButtonObject", string.Join(' ', tutorialPlayer.TappedButtons));
            game.Wait(Moment);
            Assert.Null(TutorialPlayer.HighlightedPoint);
        });

    [Fact]
    public void The_quests_open_after_the_first_battle_and_after_the_second_kind_of_sword() =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            // No player follows hints here: the script has to open the quest screen by itself.
            TutorialScripts.Run("ShowQuestScreenAfterFirstBattle");
            game.Wait(Moment);
            Assert.Equal("QuestScreenNode", Screen.CurrentNode);

            var script = TutorialScripts.Run("ShowQuestScreenAfterCraftSpata");
            // The first part ended on the quest screen. Without returning to town, the later check
            // for that screen would pass even if the second script did nothing.
            game.ReturnToTown().Wait(Moment);
            // The first sword must leave the player in town, and only the second may open the
            // quests. This shows that the script looks at which item was taken.
            Take("wpn_sword_warrior_01");
            Assert.Equal(Town, Screen.CurrentNode);
            Take("wpn_sword_warrior_02");
            Assert.Equal("QuestScreenNode", Screen.CurrentNode);
            script.Destroy();

            // Raises the signal for a sword already in storage, so nothing has to be crafted.
            // Indexing fails if the storage holds none of that kind. The wait gives the script
            // time to react before the screen is checked.
            void Take(string sword)
            {
                var taken = game.GetService<ArtifactsStorage>()
                    .GetArtifactsByBaseId<ItemArtifact>(sword, default, true, false)[0]
                    .ServerData[0];
                game.GetService<GameMessenger>().RaiseEvent(new TakeItemSignal([taken]));
                game.Wait(Moment);
            }
        });
}
