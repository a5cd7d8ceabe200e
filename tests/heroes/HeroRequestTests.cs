/*
 * Tests hero requests directly against the server's rules, without a client. Each test loads the
 * saved game for a new guest and does its work inside a turn of that player, where ExecuteRequest
 * either changes the account or throws a Refusal with the error code as its message. Records taken
 * from the turn, such as heroes and items, are the live ones: tests write to them to prepare a
 * case, and read them again after a request.
 */
namespace Korvo.Tests.Heroes;

using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.Remote.RemoteData;
using static Korvo.Remote.RemoteEventName;

/// <summary>
/// The server's rules for heroes, in the middle game: Gwyneth is at level 6 with a bow, Mira at 5 without a star, Hloin
/// at 4 with a shield.
/// </summary>
public sealed class HeroRequestTests : IDisposable
{
    /// <summary>
    /// xUnit creates a new object for each test case, so every case has its own server and a fresh
    /// copy of the saved game.
    /// </summary>
    readonly InProcessServer _server = new(content: BuiltContent.Game);
    readonly int _player;

    /// <summary>
    /// The player's id is assigned while the arguments are evaluated, so it is set before the saved
    /// game is loaded for it.
    /// </summary>
    public HeroRequestTests() =>
        SavedGame.Get("middle").Load(_server.Game, _player = _server.Game.GetOrCreateGuest("hero-tests"));

    public void Dispose() => _server.Dispose();

    void RunTurn(Action<Turn> deed) => _server.Game.RunTurn(_player, deed);

    /// <summary>
    /// Returns the id of the new item itself, because requests name a single item and not its
    /// template.
    /// </summary>
    static string GrantItem(Turn turn, string baseId) => turn.Grant(ItemType.BASE_ITEM.Of(baseId))[0].Id;

    /// <summary>
    /// The type follows from the first letter of the id: worker_1 gives "worker" and hero_1 gives
    /// "unit". The id must not be empty.
    /// </summary>
    static ModeHeroArtifactData CreateGearRequest(string unit, string item) =>
        new()
        {
            UnitId = unit,
            ArtifactId = item,
            UnitType = unit[0] == 'w' ? "worker" : "unit",
        };

    /// <summary>
    /// Keeps the order in which the hero's items are listed, so the expected texts depend on that
    /// order too.
    /// </summary>
    static string GetOutfit(Turn turn, string hero) => string.Join(' ', turn.GetHero(hero).EquippedVisualItems);

    /// <summary>
    /// Assert.Throws accepts exactly this exception type, so an ordinary error in the server's code
    /// is not mistaken for a refusal.
    /// </summary>
    static void AssertRefused(string error, Action ask) => Assert.Equal(error, Assert.Throws<Refusal>(ask).Message);

    /// <summary>
    /// Pieces that are replaced leave the list and the new one is added at its end, which explains
    /// the order of the expected outfits. In the last case an amulet replaces one that looks the
    /// same. The text does not change there, and only the comparison of equipped items at the end
    /// shows that the old amulet was released.
    /// </summary>
    [Theory]
    [InlineData(
        "hero_3",
        "wpn_bow_archer_02",
        "chr_body_medium_01 chr_helms_medium_01 wpn_bow_archer_02",
        "role_archer"
    )] // The bow needs both hands.
    [InlineData(
        "hero_3",
        "wpn_sword_warrior_02",
        "arm_shield_01 chr_body_medium_01 chr_helms_medium_01 wpn_sword_warrior_02",
        "role_warrior"
    )]
    [InlineData(
        "hero_1",
        "arm_shield_02",
        "chr_body_light_01 chr_helms_light_01 jwl_amulet_01 arm_shield_02",
        "role_archer"
    )] // The shield replaces the bow.
    [InlineData(
        "hero_1",
        "jwl_amulet_01",
        "wpn_bow_archer_01 chr_body_light_01 chr_helms_light_01 jwl_amulet_01",
        "role_archer"
    )]
    public void Equipping_an_item_replaces_conflicting_items(string hero, string item, string outfit, string role) =>
        RunTurn(turn =>
        {
            // The item is granted before the hero is recorded, so the comparison covers nothing
            // but trying it on.
            var request = CreateGearRequest(hero, GrantItem(turn, item));

            // Trying the item on changes nothing yet.
            string before = Json.Write(turn.GetHero(hero));
            var preview = turn.ExecuteRequest<TryOnItemCallbackModel>(try_on_artifact, request).Unit;
            Assert.Equal(before, Json.Write(turn.GetHero(hero)));

            turn.ExecuteRequest(equip_artifact, request);
            Assert.Equal(outfit, GetOutfit(turn, hero));
            Assert.Equal(role, turn.GetHero(hero).UnitRole.Id);
            // Comparing the whole record as JSON means that the preview must also have foretold
            // the stats, not just the outfit and the role.
            Assert.Equal(Json.Write(preview), Json.Write(turn.GetHero(hero)));

            // The replaced items are free again.
            Assert.Equal(
                turn.Account.Heroes.SelectMany(x => x.EquippedArtifacts).Order(),
                turn.Account.Inventory.Where(x => x.Status == ItemStatus.EQUIPPED).Select(x => x.Id).Order()
            );
        });

    [Fact]
    public void An_item_can_be_equipped_by_only_one_hero_or_worker() =>
        RunTurn(turn =>
        {
            // Read before the request, as the hero's record is changed in place.
            int powerWithShield = turn.GetHero("hero_3").Rating;
            // In the saved game, his items are listed as hammer, shield, body and helmet, so index
            // 1 is the shield.
            string shield = turn.GetHero("hero_3").EquippedArtifacts[1];
            // Nobody takes the shield off Hloin first. The request for the other hero has to do
            // that by itself, and to lower Hloin's rating.
            turn.ExecuteRequest(equip_artifact, CreateGearRequest("hero_5", shield));
            Assert.Equal("wpn_hammer_tank_01 chr_body_medium_01 chr_helms_medium_01", GetOutfit(turn, "hero_3"));
            Assert.True(turn.GetHero("hero_3").Rating < powerWithShield);

            string hammer = GrantItem(turn, "tool_smith_01");
            turn.ExecuteRequest(equip_artifact, CreateGearRequest("worker_1", hammer));
            // The same tool goes straight to the second worker, so the first one must lose it.
            turn.ExecuteRequest(equip_artifact, CreateGearRequest("worker_2", hammer));
            Assert.Equal(["worker_2"], turn.Account.Workers.Where(x => x.Equip.Contains(hammer)).Select(x => x.Id));
        });

    /// <summary>
    /// The item is granted in each case, so the refusal is about the slot or the unit and not about
    /// a missing item.
    /// </summary>
    [Theory]
    [InlineData("hero_1", "jwl_ring_01", "error_slot_locked")] // She has one star, and needs two.
    [InlineData("hero_2", "jwl_amulet_01", "error_slot_locked")] // She has no star, and needs one.
    [InlineData("hero_1", "tool_smith_01", "error_wrong_slot")]
    [InlineData("worker_1", "arm_shield_01", "error_wrong_slot")]
    [InlineData("hero_9", "arm_shield_01", "error_unit_not_find")] // This hero has not joined yet.
    public void Items_that_do_not_fit_cannot_be_equipped(string unit, string item, string error) =>
        RunTurn(turn =>
            AssertRefused(
                error,
                () => turn.ExecuteRequest(equip_artifact, CreateGearRequest(unit, GrantItem(turn, item)))
            )
        );

    /// <summary>
    /// The number is the level, star or rarity to reach, depending on the step, and a single step
    /// may only lead to the next one. "several levels" is no command of the server: it makes the
    /// test send unit_up_many_levels instead of unit_up.
    /// </summary>
    [Theory]
    [InlineData("hero_3", "levelup", 4, "error_step_done")] // He is already at level 4.
    [InlineData("hero_3", "levelup", 6, "error_step_done")] // This would skip level 5.
    [InlineData("hero_2", "levelup", 6, "error_hero_max_level")] // Without a star, level 5 is the highest.
    [InlineData("hero_3", "starup", 1, "error_hero_no_star")] // He must reach level 5 first.
    [InlineData("hero_4", "rarityup", 3, "error_hero_tokens")]
    [InlineData("hero_1", "rarityup", 3, "error_step_done")] // This would skip rarity 2.
    [InlineData("hero_1", "several levels", 5, "error_step_done")] // She is already at level 6.
    public void Hero_upgrades_out_of_order_are_refused(string hero, string step, int to, string error) =>
        RunTurn(turn =>
            AssertRefused(
                error,
                () =>
                    turn.ExecuteRequest(
                        step == "several levels" ? unit_up_many_levels : unit_up,
                        new UnitUpRequestDto
                        {
                            UnitId = hero,
                            EventCmd = step,
                            Level = to,
                        }
                    )
            )
        );

    [Fact]
    public void The_highest_rarity_of_a_hero_cannot_be_exceeded() =>
        RunTurn(turn =>
        {
            var hero = turn.GetHero("hero_1");
            // The limit is read from the table, so the test still holds when a rarity is added.
            hero.Rarity = turn.Content.Tables.HeroRarities.Max(step => step.Rarity);
            // The rarity was set directly, so the stats that depend on it have to be worked out
            // again.
            turn.UpdateHeroStats(hero);
            // Level carries the wanted rarity here, one above the highest.
            var next = new UnitUpRequestDto
            {
                UnitId = hero.Id,
                EventCmd = UnitUpRequestDto.RARITY_UP_CMD_EVENT,
                Level = (int)hero.Rarity + 1,
            };
            AssertRefused("error_hero_max_rarity", () => turn.ExecuteRequest(unit_up, next));
        });

    /// <summary>The hero is at level 2, and each level costs a hundred coins more than the last one.</summary>
    [Theory]
    [InlineData(100_000, 20, 5, 200 + 300 + 400)] // Limited by his stars.
    [InlineData(100_000, 4, 4, 200 + 300)] // Limited by the barracks.
    [InlineData(499, 20, 3, 200)] // Limited by the coins.
    public void Several_levels_can_be_bought_only_up_to_the_possible_limit(
        long coins,
        int barracksLimit,
        int level,
        long cost
    )
    {
        // The price in a level's row is paid for leaving that level. From level 2 to 5, the rows
        // 2, 3 and 4 are paid: 200 + 300 + 400 = 900. With 499 coins, the first step is possible,
        // but two would cost 500, so one coin is missing.
        var content = BuiltContent.CreateVariant(changeRules: tables =>
            tables.HeroLevels.ForEach(x => x.Price = ItemType.COIN.Of("soft", 100 * x.Level))
        );
        // The shared server of this class has the usual prices, so a second one is needed for the
        // changed content.
        using var server = new InProcessServer(content: content);
        int player = server.Game.GetOrCreateGuest("hero-tests");
        SavedGame.Get("middle").Load(server.Game, player);
        server.Game.RunTurn(
            player,
            turn =>
            {
                // All coins of the saved game are removed first, so that the player has exactly
                // the given number.
                turn.Pay(ItemType.COIN.Of("soft", turn.Account.CountItems("soft")));
                turn.GrantBeyondLimits(ItemType.COIN.Of("soft", coins));
                turn.Account.Limits.HeroMaxLevelLimit = barracksLimit;

                // Only asks for the offer. That it costs nothing is confirmed below, where just
                // the price of the purchase is missing from the coins.
                var offer = turn.ExecuteRequest<UnitLevelUpTenOrLessModel>(
                    unit_up_cost_ten_or_less,
                    new CharacterGetLevelsUpCostRequest { UnitId = "hero_5" }
                );
                Assert.Equal(level, offer.TotalLevels);
                Assert.Equal(cost, offer.TotalCost.Single().Value);

                turn.ExecuteRequest(unit_up_many_levels, new UnitUpRequestDto { UnitId = "hero_5", Level = level });
                Assert.Equal(level, turn.GetHero("hero_5").Level);
                Assert.Equal(coins - cost, turn.Account.CountItems("soft"));
                // One level beyond the offer must fail in all cases. The error code is not
                // compared, because the limit that is hit differs: in the last case, 299 coins are
                // left and the next level costs 300.
                Assert.Throws<Refusal>(() =>
                    turn.ExecuteRequest(
                        unit_up_many_levels,
                        new UnitUpRequestDto { UnitId = "hero_5", Level = level + 1 }
                    )
                );
            }
        );
    }

    [Fact]
    public void Buying_a_level_keeps_the_heros_experience() =>
        RunTurn(turn =>
        {
            var hero = turn.GetHero("hero_5");
            // Enough coins for both purchases, so that neither is refused for its price.
            turn.GrantBeyondLimits(ItemType.COIN.Of("soft", 100_000));
            // One point below the next level is the most experience that does not complete the
            // level. If buying a level reset or used it, the difference would be plain.
            hero.Exp = hero.ExpNeed - 1;
            long experience = hero.Exp;

            turn.ExecuteRequest(
                unit_up_many_levels,
                new UnitUpRequestDto { UnitId = "hero_5", Level = hero.Level + 1 }
            );
            Assert.Equal(experience, hero.Exp);

            // Also when all levels up to the highest one are bought.
            turn.ExecuteRequest(unit_up_many_levels, new UnitUpRequestDto { UnitId = "hero_5", Level = hero.MaxLevel });
            Assert.Equal(experience, hero.Exp);
        });

    /// <summary>
    /// Each case leaves one obstacle to be reported. The second hero has plenty of letters but
    /// lacks the floor, while the third needs no floor and has no letters.
    /// </summary>
    [Theory]
    [InlineData("hero_1", 0, "error_step_done")] // She has already joined.
    [InlineData("hero_7", 100, "error_hero_tower")]
    [InlineData("hero_6", 0, "error_hero_tokens")] // This hero needs no floor.
    public void Inviting_a_hero_requires_the_tower_floor_and_enough_letters(string hero, int letters, string error) =>
        RunTurn(turn =>
        {
            // Letters from the saved game are removed first, so the hero has exactly the number
            // given by the case.
            turn.Pay(ItemType.TOKEN_RARITY.Of(hero, turn.Account.CountItems(hero)));
            turn.Grant(ItemType.TOKEN_RARITY.Of(hero, letters));
            AssertRefused(error, () => turn.ExecuteRequest(unit_unlock, new UnitUpRequestDto { UnitId = hero }));
        });

    /// <summary>Otherwise, the game would warn about him before each battle.</summary>
    [Fact]
    public void The_fourth_hero_joins_with_every_slot_equipped() =>
        RunTurn(turn =>
        {
            // Resets the hero to the time before she joined.
            var hero = turn.GetHero("hero_2");
            // Taking an item off changes the hero's list, so the loop has to go through a copy of
            // it.
            foreach (string worn in hero.EquippedArtifacts.ToList())
                turn.UnequipItem(hero.Id, worn);
            hero.IsAvailable = false;

            // These letters pay for the invitation, which would otherwise be refused with
            // error_hero_tokens.
            turn.Grant(ItemType.TOKEN_RARITY.Of("hero_2", 10));
            turn.ExecuteRequest(unit_unlock, new UnitUpRequestDto { UnitId = "hero_2" });
            // These are all the slots that are open to her: she has no star, and amulets need one
            // star and rings two.
            Assert.Equal(
                ["MAIN_HAND", "OFF_HAND", "BODY", "HEAD"],
                turn.FindItems(hero.EquippedArtifacts).Select(worn => $"{turn.GetGearTemplate(worn).Slot}")
            );
        });

    [Fact]
    public void An_item_passes_on_its_current_look() =>
        RunTurn(turn =>
        {
            // Her items are listed as bow, vest, helmet and amulet, so index 2 is the helmet.
            var helmet = turn.Account.GetItem(turn.GetHero("hero_1").EquippedArtifacts[2]);
            var type = turn.Config.ArtifactsMap[helmet.TemplateId].Type;
            // A look can only be used on its own type of item. The content must have at least two
            // for helmets, as both are needed below.
            var looks = turn.Config.TransmogTemplates.FindAll(look => look.Type == type);
            var originalLook = looks[0];
            var currentLook = looks[1];

            // A second helmet, which has already got another look.
            var template = turn.Config.ItemArtifacts.Find(gear => gear.VisualId == originalLook.VisualId);
            string secondHelmet = turn.Grant(ItemType.ITEM.Of(template.ID))[0].Id;
            // The second helmet now has two looks to tell apart: the one of its template and the
            // one it shows.
            turn.Account.GetItem(secondHelmet).Customization.TransmogTemplate = currentLook.Id;
            // Both looks are paid for in advance, so the refusal below cannot be caused by the
            // price.
            turn.GrantBeyondLimits([.. originalLook.Price, .. currentLook.Price]);

            // The refused attempt comes first and must not use up the second helmet, since the
            // next call needs it again.
            AssertRefused("error_look_unfit", () => CopyLook(originalLook));
            CopyLook(currentLook);
            Assert.Equal(currentLook.Id, helmet.Customization.TransmogTemplate);
            Assert.DoesNotContain(turn.Account.Inventory, item => item.Id == secondHelmet); // It has been used up.

            // The request names both the look and the item that gives it, so the server can check
            // that they belong together.
            void CopyLook(TransmogTemplateDto look) =>
                turn.ExecuteRequest(
                    customization_apply,
                    new AddCustomizationModel
                    {
                        UnitId = "hero_1",
                        ItemId = helmet.Id,
                        TransmogDetails = { TransmogTemplateId = look.Id, TransmogId = secondHelmet },
                    }
                );
        });

    /// <summary>
    /// The vest is at index 1 of her items. It is the live record, so its customization can be read
    /// again after a request.
    /// </summary>
    static InventoryItemDto GetVest(Turn turn) => turn.Account.GetItem(turn.GetHero("hero_1").EquippedArtifacts[1]);

    /// <summary>Changes the look of a hero's vest, and returns the coins that this has cost.</summary>
    static long CustomizeVest(Turn turn, AddCustomizationModel request)
    {
        // Counted before the request, so that the difference is positive when coins are spent. A
        // refusal passes through to the caller, and no cost is returned.
        long coins = turn.Account.CountItems("soft");
        request.UnitId = "hero_1";
        request.ItemId = GetVest(turn).Id;
        turn.ExecuteRequest(customization_apply, request);
        return coins - turn.Account.CountItems("soft");
    }

    /// <summary>
    /// Both looks are named by template and not by an owned item, which leaves it to the server to
    /// use one from the inventory or to buy it.
    /// </summary>
    static AddCustomizationModel CreateCloakAndDyeRequest() =>
        new()
        {
            SkinDetails = [new() { SkinTemplateId = "skin_cloak_wool" }],
            ColorDetails = { ColorTemplateId = "dye_azure" },
        };

    [Fact]
    public void Skins_are_bought_once_and_owned_dyes_are_used_before_buying_new_ones() =>
        RunTurn(turn =>
        {
            const int cloakPrice = 400;
            const int dyePrice = 300;

            // The player has one dye and no cloak.
            turn.Pay(
                ItemType.DYE.Of("dye_azure", turn.Account.CountItems("dye_azure")),
                ItemType.SKIN.Of("skin_cloak_wool", turn.Account.CountItems("skin_cloak_wool"))
            );
            turn.Grant(ItemType.DYE.Of("dye_azure"));
            // The dye comes from the inventory, so only the cloak's 400 coins are paid.
            Assert.Equal(cloakPrice, CustomizeVest(turn, CreateCloakAndDyeRequest()));
            Assert.Equal(
                "wpn_bow_archer_01 chr_body_light_01 skin_cloak_wool chr_helms_light_01 jwl_amulet_01",
                GetOutfit(turn, "hero_1")
            );

            // Removing both is free, but only the cloak returns to the player.
            var vest = GetVest(turn);
            // A cloak is removed by the id of the single skin on the vest, as an item can have
            // several. For the dye, a flag is enough.
            var removal = new AddCustomizationModel
            {
                SkinDetails = [new() { ResetSkin = true, SkinId = vest.Customization.Skins[0].SkinUid }],
                ColorDetails = { ResetColor = true },
            };
            Assert.Equal(0, CustomizeVest(turn, removal));
            Assert.False(vest.IsCustomized);
            // This time it is the other way round: the cloak is back in the inventory, but the dye
            // was used up and costs 300 again.
            Assert.Equal(dyePrice, CustomizeVest(turn, CreateCloakAndDyeRequest()));
            // A cloak that is worn still counts as owned. A count of 2 would mean that a second
            // one had been bought.
            Assert.Equal(1, turn.Account.CountItems("skin_cloak_wool"));
        });

    [Fact]
    public void A_look_that_an_item_already_has_or_that_does_not_fit_is_refused() =>
        RunTurn(turn =>
        {
            // Puts both looks on the vest first. The requests below then repeat one of them at a
            // time, so each must be refused on its own.
            CustomizeVest(turn, CreateCloakAndDyeRequest());
            AssertVestRefuses("error_step_done", new() { ColorDetails = { ColorTemplateId = "dye_azure" } });
            AssertVestRefuses(
                "error_step_done",
                new() { SkinDetails = [new() { SkinTemplateId = "skin_cloak_wool" }] }
            );

            // Patterns are for shields, and plumes for helmets.
            AssertVestRefuses("error_look_unfit", new() { PatternDetails = { PatternId = "pattern_stripes" } });
            AssertVestRefuses(
                "error_look_unfit",
                new() { SkinDetails = [new() { SkinTemplateId = "skin_plume_red" }] }
            );

            void AssertVestRefuses(string error, AddCustomizationModel request)
            {
                // The whole account is compared, so a refused request may not leave anything
                // behind, such as coins already paid or a skin half applied.
                string accountBefore = Json.Write(turn.Account);
                AssertRefused(error, () => CustomizeVest(turn, request));
                Assert.Equal(accountBefore, Json.Write(turn.Account));
            }
        });

    [Fact]
    public void A_skin_without_a_price_can_only_be_won() =>
        RunTurn(turn =>
        {
            // The plume is tried on the helmet, at index 2, where it fits. Otherwise the request
            // would fail with error_look_unfit, and the missing price would not be tested.
            var plumeForHelmet = new AddCustomizationModel
            {
                UnitId = "hero_1",
                ItemId = turn.GetHero("hero_1").EquippedArtifacts[2],
                SkinDetails = [new() { SkinTemplateId = "skin_plume_gold" }],
            };
            AssertRefused("error_not_enough_items", () => turn.ExecuteRequest(customization_apply, plumeForHelmet));
        });
}
