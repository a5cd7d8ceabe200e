/*
 * Runs one tutorial script at a time and checks that following its hints alone leads to the
 * expected result. Walk.Through opens a game at a stage such as "new" or "late" and hands it to
 * the test. The test starts a lesson through Scripts, then a Pupil follows the hints until a
 * condition holds, either a flag set by a game signal or the screen in Sight.Node. The pressed
 * buttons, the remaining hint and the slot locks are checked afterwards. Sight is static state, so
 * these tests must not overlap, and xUnit runs the tests of one collection one after another.
 */
namespace Korvo.Tests.Tutorial;

using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Game.Craft;
using Korvo.Game.ItemRequests;
using Korvo.Game.Player;
using Korvo.Game.ProfileWindow;
using Korvo.Tutorial;
using Korvo.UI;

/// <summary>The tutorials that follow the player, played by somebody who only does what they show.</summary>
[Collection(nameof(OneClient))]
public sealed class GuideTests
{
    const string Town = "TownScreenNode";
    static readonly TimeSpan Moment = TimeSpan.FromSeconds(1);

    [Theory]
    [InlineData("yes")]
    [InlineData("no")]
    public void A_craft_is_begun_hurried_and_taken(string isHard) => Walk.Through("new", isDrawn: false, walk: game =>
    {
        game.Get<CraftStorage>().SelectTargetRecipe("make_plank");
        Scripts.Run($"BaseCratTutorial make_plank plank IsHard={isHard}");
        var pupil = new Pupil(game);
        bool isTaken = false;
        // Subscribed before the pupil starts, because the signal is raised while he follows the
        // hints and would otherwise be missed.
        game.Get<GameMessenger>().Subscribe<CraftReceivedCompleteSignal>(_ => isTaken = true);
        pupil.Follow(() => isTaken);
        Assert.Equal("OpenCraftButton Shadow close ShowSpeedUpButton InstantCraftButton", string.Join(' ', pupil.Pressed));
        game.Wait(TimeSpan.FromSeconds(1));
        // No hint may outlive the lesson. The tap on Storage then shows that the town accepts
        // input again, since it leads away from the town screen.
        Assert.Null(pupil.Shown);
        game.Tap("Storage");
        Assert.NotEqual(Town, Sight.Node);
    });

    [Fact]
    public void Who_forges_can_take_what_he_has_made_and_go_on() => Walk.Through("middle", isDrawn: false, walk: game =>
    {
        game.Get<CraftStorage>().SelectTargetRecipe("make_mace_1");
        Scripts.Run("BaseMiniGameTutorial make_mace_1 wpn_hammer_tank_01");
        // The pupil stops as soon as the forge opens. The test does the forging itself, so the
        // lesson has to cope with steps that it did not lead.
        var pupil = new Pupil(game).Follow(() => Sight.Node == Smithing.Screen);
        game.AwaitForge().Smith().Rest();
        Assert.Equal(Smithing.Reward, Sight.Node);
        game.Tap("Take").GoHome().Tap("Storage").Tap("Storage"); // The first tap finds the blocker, which has nothing left to guard.
        Assert.NotEqual(Town, Sight.Node);
    });

    [Theory]
    [InlineData("yes")]
    [InlineData("no")]
    public void A_better_price_is_asked_before_the_sale(string isHard) => Walk.Through("middle", game =>
    {
        // The buyer must want one item that can be delivered now at a price that can still be
        // raised, or the three expected buttons would not all appear. First throws if no house
        // qualifies.
        var house = game.Get<PlayerHouses>().AllHouses.First(home => home.ItemRequestData is { IsCanBeCompleted: true, IsRequestForManyItems: false, IsCanMakeDealBetter: true });
        bool isSold = false;
        game.Get<GameMessenger>().Subscribe<RequestCompleteSignal>(_ => isSold = true);
        Scripts.Run($"CraftSell {house.Type} yes {isHard}");
        var pupil = new Pupil(game, "sale " + isHard).Follow(() => isSold);
        Assert.Equal("ShowRequestDetails HighRequestPriceButton ConfirmRequestPriceButton", string.Join(' ', pupil.Pressed));
        game.Wait(Moment).GoHome();
        Assert.Null(pupil.Shown);
    });

    /// <summary>The lesson for whatever some citizen asks for now.</summary>
    sealed class AnyRequest(string item) : BaseItemRequestTutorial
    {
        protected override string _targetItemTemplate => item;
    }

    [Fact]
    public void In_the_lesson_of_haggling_nothing_else_can_be_done() => Walk.Through("middle", game =>
    {
        var request = game.Get<PlayerHouses>().AllHouses.First(home => home.ItemRequestData is { IsCanBeCompleted: true, IsCanMakeDealBetter: true }).ItemRequestData;
        var lesson = Scripts.Enter(new AnyRequest(request.RequestedItem.BaseId));
        var pupil = new Pupil(game, "haggling").Follow(() => Sight.Node == "ItemRequestScreenNode");
        // Confirming too early must bring up the notification and leave the hint on the higher
        // price. Only after that button is pressed does the hint move to the confirmation.
        game.Wait(Moment).Tap("ConfirmRequestPriceButton").Expect("notifications.not_available_in_tutorial".Translate());
        Assert.Equal("HighRequestPriceButton", pupil.ShownName);
        game.Tap("HighRequestPriceButton").Wait(Moment);
        Assert.Equal("ConfirmRequestPriceButton", pupil.ShownName);

        lesson.Dispose();
        // The restrictions live in the cache and not in the lesson, so disposing the lesson has to
        // remove them.
        Assert.Null(game.Get<CacheDataController>().GetData<ItemRequestRestrictions>("cache_ItemRequestRestrictions"));
    });

    [Theory]
    [InlineData("EquipShieldTutorial", "arm_shield_02")]
    [InlineData("ChangeUnitRoleTutorial", "wpn_hammer_tank_02 arm_shield_02")]
    public void A_hero_takes_up_what_he_is_shown(string lesson, string items) => Walk.Through("late", game =>
    {
        var worn = new List<string>();
        var slots = game.Get<UnitStorage>().BattleUnits.SelectMany(hero => hero.Slots).ToArray();
        game.Get<GameMessenger>().Subscribe<HeroEquipSignal>(signal => worn.Add(game.Get<ArtifactsStorage>().GetArtifactByUID(signal.ArtifactId).BaseId));
        var script = Scripts.Run(lesson);
        game.Pair.Step(3);
        // The shield lesson leaves one slot open, so 12 slots would give 11 locks. The role lesson
        // locks none.
        Assert.Equal(lesson == "EquipShieldTutorial" ? slots.Length - 1 : 0, slots.Count(slot => slot.IsTutorialLock));
        // Stops after as many equip signals as there are names in the list, here one or two. The
        // joined comparison below also checks their order.
        new Pupil(game, lesson).Follow(() => worn.Count == items.Split(' ').Length);
        Assert.Equal(items, string.Join(' ', worn));
        script.Destroy();
        Assert.DoesNotContain(slots, slot => slot.IsTutorialLock);
    });

    [Fact]
    public void The_way_into_the_first_battle_is_shown() => Walk.Through("new", game =>
    {
        Scripts.Run("BattleMissionTutorial_1_1");
        new Pupil(game, "mission").Follow(() => Sight.Node == "PreBattleScreen");
    });
}
