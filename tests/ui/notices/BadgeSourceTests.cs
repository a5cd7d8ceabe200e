/*
 * Plays whole game sessions to check badges for better gear, unlocked slots, new recipes, free
 * gifts, daily missions and promotions. A test starts from a saved game, then changes the player's
 * data on the local server inside RunTurn or acts through taps; WaitForIdle lets the client catch
 * up after such a turn. The result is read from NotificationBadgeController, from the "news"
 * objects on the screen, or from both. The class belongs to a shared xUnit collection, so its
 * tests do not run in parallel with others of that collection.
 */
namespace Korvo.Tests.UI;

using Korvo.Game.Craft;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Remote;
using Korvo.Remote.RemoteData;
using Korvo.UI;
using static Korvo.Game.DTO.NotificationBadgeType;

/// <summary>The badges that the client sets itself: each leads to something to do and disappears afterwards.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class BadgeSourceTests
{
    /// <summary>
    /// Without a thing to ask about, the controller answers for the whole type, so one badge
    /// anywhere is enough for true. Tests about a single hero or slot pass that object as well.
    /// </summary>
    static bool IsMarked(Driver game, NotificationBadgeType type) =>
        game.GetService<NotificationBadgeController>().IsBadgeActive(type);

    /// <summary>
    /// The expected slots below depend on how the game content rates these items and which class
    /// they belong to, so a change of content can break the cases.
    /// </summary>
    const string Bow = "wpn_bow_archer_01_common";
    const string BetterBow = "wpn_bow_archer_02_common";
    const string Sword = "wpn_sword_warrior_04_rare";
    const string Shield = "arm_shield_01_common";
    const string Hood = "chr_helms_light_01_common";
    const string BetterHood = "chr_helms_light_02_uncommon";
    const string HeavyHelmet = "chr_helms_heavy_02_uncommon";

    /// <summary>
    /// "worn" lists template ids separated by spaces, "stored" is one id or empty, and "marked"
    /// holds the names of the slots expected to have a badge. For Bow + " " + Hood with BetterHood
    /// stored, two items are equipped, one lies in the storage, and only HEAD is marked.
    /// </summary>
    [Theory]
    [InlineData(Bow, "", ""), InlineData(Bow, BetterBow, "MAIN_HAND"), InlineData(BetterBow, Bow, "")]
    [InlineData(Bow, Bow, "")] // It is no better than the worn item.
    [InlineData(Bow, Sword, "")] // It would change the hero's class.
    [InlineData("wpn_staff_mage_01_common", "wpn_staff_healer_03_uncommon", "")] // This staff would change it too.
    [InlineData(Bow, Shield, ""), InlineData("wpn_crossbow_archer_01_common", Shield, "OFF_HAND")]
    [InlineData(Bow, HeavyHelmet, "HEAD")] // Any item is better than none.
    [InlineData(Bow + " " + Hood, BetterHood, "HEAD"), InlineData(Bow + " " + Hood, HeavyHelmet, "")]
    [InlineData(Bow + " " + HeavyHelmet, Hood, "HEAD")] // It suits the weapon.
    // The first ring is for healers.
    [InlineData(Bow, "jwl_ring_02_uncommon", ""), InlineData(Bow, "jwl_ring_01_common", "RING")]
    [InlineData(Bow + " jwl_ring_01_common", "jwl_ring_03_rare", "RING")]
    public void A_gear_slot_has_a_badge_while_a_better_item_is_stored(string worn, string stored, string marked) =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            // It must be a constant, because the static local function Wearing cannot capture a
            // variable.
            const string hero = "hero_1";
            game.RunTurn(turn =>
            {
                // The loop runs over a copy, since the requests take items out of the list it
                // reads.
                foreach (string id in turn.GetHero(hero).EquippedArtifacts.ToList())
                    turn.ExecuteRequest(RemoteEventName.takeoff_artifact, Wearing(id));
                // This comes after the undressing, so the hero's former gear is no longer EQUIPPED
                // and is removed too. Otherwise an old item could earn a badge of its own. Gear
                // worn by other heroes stays.
                var spare = turn.Account.Inventory.FindAll(item =>
                    item is { Types: ItemType.ITEM, Status: not ItemStatus.EQUIPPED }
                );
                foreach (var item in spare)
                {
                    // The lock is cleared first, so that spending does not depend on what the
                    // saved game had locked.
                    item.Locked = false;
                    // The whole stack goes, as even one copy left over could count as a better
                    // item.
                    turn.SpendItem(item.Id, (int)item.Count);
                }
                // The request needs the id of the item in the inventory, not its template id, so
                // each piece is granted first and the id is taken from the result.
                foreach (string piece in worn.Split(' '))
                    turn.ExecuteRequest(
                        RemoteEventName.equip_artifact,
                        Wearing(turn.Grant(ItemType.ITEM.Of(piece))[0].Id)
                    );
                if (stored != "")
                    turn.Grant(ItemType.ITEM.Of(stored));
            });
            game.WaitForIdle();
            var badges = game.GetService<NotificationBadgeController>();
            // The question goes to the slots of the client's own hero, not to the server's copy
            // that the turn changed.
            var places = game.GetService<UnitStorage>()
                .GetBattleUnit(hero)
                .Slots.Where(place => badges.IsBadgeActive(BETTER_ITEM, place));
            // With no marked slot the join gives "", which is what the cases without a badge
            // expect. A second, unexpected badge would give something like "HEAD RING" and fail.
            Assert.Equal(marked, string.Join(' ', places.Select(place => place.SlotName)));

            static ModeHeroArtifactData Wearing(string id) => new() { UnitId = hero, ArtifactId = id };
        });

    [Fact]
    public void Badges_lead_to_a_better_item_and_disappear_when_it_is_equipped() =>
        PlaySession.New.Run(game =>
        {
            game.RunTurn(turn => turn.Grant(ItemType.ITEM.Of(BetterBow))).WaitForIdle();
            game.ExpectVisible("heroes/news").Tap("Heroes").CheckScreen("Barracks with marks").Tap("Gwyneth").Wait(3);
            // The badge must stay until the player has done more than look at the hero.
            game.ReturnToTown().ExpectVisible("heroes/news").Tap("Heroes").Tap("Gwyneth").Wait(1);
            // Opening the slot and going back must leave the badge in place; it takes the
            // equipping to remove it.
            game.ExpectVisible("GearSlot/news")
                .CheckScreen("Hero with marks")
                .Tap("GearSlot #3")
                .GoBack()
                .ExpectVisible("GearSlot/news")
                .Tap("GearSlot #3")
                .Tap("shelf/wpn_bow_archer_02")
                .Tap("Equip");
            Assert.Empty(Screen.FindObjects("GearSlot/news"));
            game.ReturnToTown();
            // The bow may not have been the only reason for a mark in town, so the test does not
            // demand that it is gone. It only requires the screen to agree with the controller.
            Assert.Equal(IsMarked(game, BETTER_ITEM), Screen.FindObjects("heroes/news").Any());
        });

    [Fact]
    public void A_slot_unlocked_by_a_star_has_a_badge_until_it_is_tapped() =>
        PlaySession.New.Run(game =>
        {
            game.RunTurn(turn =>
                {
                    // The hero is raised to the highest level and given the price before the
                    // request, so that the star can be bought in the same turn.
                    var hero = turn.GetHero("hero_1");
                    hero.Level = hero.MaxLevel;
                    turn.UpdateHeroStats(hero);
                    turn.GrantBeyondLimits(hero.UpgradeStarPrice);
                    // Level carries the wanted star here, not the hero's level: a hero with 1 star
                    // asks for 2.
                    turn.ExecuteRequest(
                        RemoteEventName.unit_up,
                        new UnitUpRequestDto
                        {
                            UnitId = hero.Id,
                            EventCmd = UnitUpRequestDto.STAR_UP_CMD_EVENT,
                            Level = hero.Star + 1,
                        }
                    );
                })
                .WaitForIdle();
            game.ExpectVisible("heroes/news")
                .Tap("Heroes")
                .Tap("Gwyneth")
                .Wait(1)
                .CheckScreen("A new place for an amulet");
            // The hero's screen has been open for a second by now, and that alone must not clear
            // the badge.
            Assert.True(IsMarked(game, UNIT_SLOT));
            game.Tap("GearSlot #5");
            Assert.False(IsMarked(game, UNIT_SLOT));
        });

    [Fact]
    public void A_new_recipe_has_a_badge_until_it_was_seen_or_used() =>
        PlaySession.New.Run(game =>
        {
            var crafts = game.GetService<CraftStorage>();
            var all = crafts.AllNonZeroBuildings.SelectMany(tab => tab.CraftData.CraftItems.Values).ToList();
            // Both the service and "all" are read again at each call, so the function still works
            // after the restart below, once "all" has been replaced. The index i fits because the
            // ids are selected from "all" in the same order.
            List<string> Marked() =>
                [
                    .. all.Select(recipe => recipe.ItemId)
                        .Where(
                            (_, i) => game.GetService<NotificationBadgeController>().IsBadgeActive(NEW_RECIPE, all[i])
                        ),
                ];
            var before = Marked();
            Assert.Contains("make_sword_1", before);
            // Merge recipes must not be announced as new.
            Assert.DoesNotContain(
                all,
                recipe => recipe is { RecipeType: RecipeTypes.Merge } && before.Contains(recipe.ItemId)
            );

            // This stands for using the recipe. Exactly one badge may go: 10 before would mean 9
            // now.
            crafts.FakeUpdateProgress("make_sword_1");
            game.WaitForIdle();
            Assert.Equal(before.Count - 1, Marked().Count);

            // Three seconds on the screen count as having seen the recipes in view. How many those
            // are depends on the layout, so the test only asks for fewer than before.
            game.ExpectVisible("OpenCraftButton/news").Tap("Craft").CheckScreen("Recipes with marks").Wait(3);
            var left = Marked();
            Assert.True(left.Count < before.Count - 1);
            // What was seen must survive a restart. The recipes are fetched again, because the old
            // objects belong to the client that was closed.
            game.Pair.RestartClient().StartGame();
            all =
            [
                .. game.GetService<CraftStorage>()
                    .AllNonZeroBuildings.SelectMany(tab => tab.CraftData.CraftItems.Values),
            ];
            Assert.Equal(left, Marked());
        });

    /// <summary>The player must be able to find each recipe with a badge, or the badge would stay forever.</summary>
    [Theory]
    [InlineData("new"), InlineData("middle"), InlineData("late")]
    public void Every_recipe_with_a_badge_can_be_found(string savedGame) =>
        new PlaySession(savedGame).WithoutWindow.Run(game =>
        {
            // A recipe is looked up in the group of its own types, and one that is missing there
            // fails the test. A building without marked recipes passes.
            var badges = game.GetService<NotificationBadgeController>();
            foreach (var crafts in game.GetService<CraftStorage>().AllNonZeroBuildings.Select(tab => tab.CraftData))
                Assert.All(
                    crafts.CraftItems.Values.Where(recipe => badges.IsBadgeActive(NEW_RECIPE, recipe)),
                    recipe => Assert.Contains(recipe, crafts.GetGroupedItems(recipe.recipeConfig.Types))
                );
        });

    [Fact]
    public void Free_gifts_have_a_badge_until_they_are_collected() =>
        PlaySession.Middle.Run(game =>
        {
            Assert.True(IsMarked(game, FREE_PURCHASE));
            // There are two gifts to collect, one where the shop opens and one under Premium.
            // After the first, the tabs must still show a mark.
            game.Tap("Shop").CheckScreen("Shop with marks").Tap("Free").Wait(1).Tap("Collect");
            game.ExpectVisible("tabs/news").Tap("Premium").Tap("Free").Wait(1).Tap("Collect");
            Assert.False(IsMarked(game, FREE_PURCHASE));
            Assert.Empty(Screen.FindObjects("news"));
        });

    [Fact]
    public void The_daily_missions_have_a_badge_until_all_battles_are_won() =>
        PlaySession.Middle.Run(game =>
        {
            Assert.True(IsMarked(game, DAILY_MISSION_CHEST));
            game.RunTurn(turn =>
                {
                    // The battles are won on the server without being played, and the loop uses a
                    // copy in case a victory changes the list.
                    foreach (var battle in turn.Account.DailyMission.Battles.ToList())
                        turn.GrantMissionVictory(turn.Content.FindMission(battle.Tid), []);
                })
                .WaitForIdle();
            Assert.False(IsMarked(game, DAILY_MISSION_CHEST));
        });

    [Fact]
    public void A_hero_who_can_be_promoted_has_a_badge_until_then() =>
        PlaySession.Late.Run(game =>
        {
            var hero = game.GetService<UnitStorage>().GetBattleUnit("hero_1");
            // Other heroes may be ready for promotion too, so this asks about hero_1 alone.
            bool IsHeroMarked() => game.GetService<NotificationBadgeController>().IsBadgeActive(UNIT_TOKENS, hero);
            // The badge also appears if the player cannot pay the price.
            long coins = game.GetCurrencyAmount("soft");
            game.RunTurn(turn => turn.Pay([ItemType.COIN.Of("soft", coins)]));
            Assert.True(IsHeroMarked());
            // The same amount comes back, as the promotion itself has to be paid for.
            game.RunTurn(turn => turn.GrantBeyondLimits(ItemType.COIN.Of("soft", coins)));
            // For this command Level is the wanted rarity as a number, one above the present one.
            game.RunTurn(turn =>
                    turn.ExecuteRequest(
                        RemoteEventName.unit_up,
                        new UnitUpRequestDto
                        {
                            UnitId = hero.Id,
                            EventCmd = UnitUpRequestDto.RARITY_UP_CMD_EVENT,
                            Level = (int)hero.Rarity + 1,
                        }
                    )
                )
                .WaitForIdle();
            Assert.False(IsHeroMarked());
        });
}
