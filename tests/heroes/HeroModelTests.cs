/*
 * Checks what the client knows about heroes, their gear and their looks, by running a game session
 * without a window together with its server. A test takes services such as UnitStorage from the
 * game, changes the account through RunTurn or sends a request, and then reads the client's
 * objects. Where a turn writes to account fields directly, Refresh names the data to send again,
 * and WaitForIdle must come before the client is read. The hero objects are updated in place, so
 * one fetched at the start shows the later state.
 */
namespace Korvo.Tests.Heroes;

using Korvo.Battle;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.Skins;
using Korvo.LocalServer;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.Remote.RemoteData;

/// <summary>
/// Tests of one xUnit collection do not run in parallel with each other, so the sessions started
/// here do not overlap.
/// </summary>
[Collection(nameof(SingleClientCollection))]
public sealed class HeroModelTests
{
    [Fact]
    public void An_item_that_another_hero_gets_disappears_from_its_former_owner() =>
        PlaySession.Middle.WithoutWindow.Run(game =>
        {
            var units = game.GetService<UnitStorage>();
            var hloin = units.GetBattleUnit("hero_3");
            var conrad = units.GetBattleUnit("hero_5");
            // The id is kept now, because the slot it is read from is empty after the request.
            string shield = hloin.ItemOffHand.Uid;
            game.Pair.SendRequest(
                RemoteEventName.equip_artifact,
                new ModeHeroArtifactData { UnitId = conrad.Id, ArtifactId = shield }
            );
            // There is no wait here: the reply has already been applied to both heroes when
            // SendRequest returns.
            Assert.Null(hloin.ItemOffHand);
            Assert.Equal(shield, conrad.ItemOffHand.Uid);
            Assert.Equal("Conrad", conrad.ItemOffHand.HeroName);
        });

    [Fact]
    public void Heroes_are_updated_even_if_an_unknown_one_comes_first() =>
        PlaySession.Middle.WithoutWindow.Run(game =>
        {
            // The stranger's VisualId has no config, and this error is expected. It must be
            // allowed before the update that causes it.
            game.AllowErrors("Can't find character config nobody");
            var units = game.GetService<UnitStorage>();
            var hloin = units.GetBattleUnit("hero_3");
            List<PlayerUnitDto> records = null;
            // The records are copied, so the changes below stay out of the server's account and
            // reach the client only through UpdateBattleUnits.
            game.RunTurn(turn => records = Json.Copy(turn.Account.Heroes));

            // Hloin has reached the highest level, and his next star has another price.
            var record = records.Find(hero => hero.Id == hloin.Id);
            record.UpgradeStarPrice = [ItemType.COIN.Of("wood", 3)];
            // With a need of 0, experience cannot simply be divided by the need. The share
            // expected below is 1, not 0 or an invalid number.
            record.ExpNeed = 0;
            record.MaxLevel = record.Level;
            var stranger = new PlayerUnitDto
            {
                Id = "stranger",
                VisualId = "nobody",
                IsAvailable = true,
            };
            // The stranger is put first on purpose. If the update stopped at him, Hloin would keep
            // his old price and the checks below would fail.
            units.UpdateBattleUnits(
                [stranger, .. records],
                game.GetService<DynamicConfig>(),
                game.Inventory.EquippedItems
            );

            Assert.Null(units.GetBattleUnit("stranger"));
            Assert.Equal("wood", hloin.StarUpPrice.Single().ItemId);
            Assert.Equal(1, hloin.ExpPercent); // The bar is full.
        });

    [Fact]
    public void Heroes_who_have_not_joined_do_not_count_for_power_or_readiness() =>
        PlaySession.New.WithoutWindow.Run(game =>
        {
            var units = game.GetService<UnitStorage>();
            // Without heroes who have not joined, the comparison of powers below would prove
            // nothing.
            Assert.True(units.BattleUnits.Count > units.JoinedUnitsCount);

            int powerOnServer = 0;
            // The server's own sum is the expected value, so the test holds when the heroes' stats
            // are changed.
            game.RunTurn(turn => powerOnServer = turn.Account.GetSquadPower(turn.Config.GetMission("camp_1_5")));
            Assert.Equal(powerOnServer, units.UnitsPowerForDeck);

            // Before a battle, the player is warned about this hero with an empty slot, but not about the others.
            game.RunTurn(turn =>
                {
                    // The item is taken off on the server, without a request from the client, so
                    // the client learns of it only through the refresh.
                    turn.UnequipItem("hero_1", turn.GetHero("hero_1").EquippedArtifacts[0]);
                    turn.Refresh(RemoteEventName.player);
                })
                .WaitForIdle();
            var checker = game.GetService<PrepareToBattleChecker>();
            // Check returns its findings through LastCheckData, which is read in the next line.
            checker.Check(mission: null);
            Assert.Equal(["hero_1"], checker.LastCheckData.FailedHeroesId);
        });

    [Fact]
    public void Heroes_are_sorted_by_their_ids_and_in_the_barracks_those_who_have_joined_come_first() =>
        PlaySession.New.WithoutWindow.Run(game =>
        {
            var units = game.GetService<UnitStorage>();
            // Ordinal order compares character by character, so an id such as hero_10 would come
            // before hero_2.
            Assert.Equal(units.BattleUnits.OrderBy(hero => hero.TemplateId, StringComparer.Ordinal), units.BattleUnits);
            // This compares the order too: the joined heroes must appear in the same sequence in
            // both lists.
            Assert.Equal(units.JoinedUnits, units.BarracksUnits.Take(units.JoinedUnitsCount));
        });

    [Fact]
    public void A_level_up_is_offered_only_with_enough_coins_and_barracks_level() =>
        PlaySession.Middle.WithoutWindow.Run(game =>
        {
            var units = game.GetService<UnitStorage>();
            var hloin = units.GetBattleUnit("hero_3");
            // This is the starting point for the next three checks, each of which builds on the
            // state left by the one before. A limit equal to his level blocks the offer and one
            // level more allows it again. That limit is still in force when the coins are taken
            // away, so only the missing coins can explain the last result.
            Assert.True(hloin.IsLevelUpPossible);
            Assert.False(IsOfferedAfter(turn => turn.Account.Limits.HeroMaxLevelLimit = hloin.Level));
            Assert.True(IsOfferedAfter(turn => turn.Account.Limits.HeroMaxLevelLimit = hloin.Level + 1));
            Assert.False(IsOfferedAfter(turn => turn.Pay(ItemType.COIN.Of("soft", turn.Account.CountItems("soft")))));

            bool IsOfferedAfter(Action<Turn> change)
            {
                // The limit belongs to other data than the coins, so both events are refreshed,
                // whichever of them the change has touched.
                game.RunTurn(change)
                    .RunTurn(turn => turn.Refresh(RemoteEventName.player, RemoteEventName.player_limit))
                    .WaitForIdle();
                return hloin.IsLevelUpPossible;
            }
        });

    [Fact]
    public void A_tower_hero_can_be_invited_once_the_required_floor_is_won() =>
        PlaySession.Middle.WithoutWindow.Run(game =>
        {
            var hero = game.GetService<UnitStorage>().GetBattleUnit("hero_7");
            // Tokens alone light up the locked hero but do not make him invitable, which the two
            // checks below tell apart.
            game.RunTurn(turn => turn.Grant(ItemType.TOKEN_RARITY.Of("hero_7", 100))).WaitForIdle();
            Assert.True(hero.IsNeedShowLockedGlow); // There are enough tokens.
            Assert.False(hero.IsInvitable);

            game.RunTurn(turn =>
                {
                    // One more than UnlockLevel puts the player past the required floor.
                    turn.Account.Info.TowerLevel = hero.UnlockLevel + 1;
                    turn.Refresh(RemoteEventName.player);
                })
                .WaitForIdle();
            Assert.True(hero.IsInvitable);
        });

    [Fact]
    public void Perks_are_paired_by_slot_and_previews_do_not_change_the_hero() =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            var units = game.GetService<UnitStorage>();
            var hloin = units.GetBattleUnit("hero_3");
            // The items are put on in another order than the slots expected below, so that order
            // cannot come from the order of the requests.
            foreach (string item in (string[])["arm_shield_04", "jwl_amulet_02", "jwl_ring_03", "wpn_hammer_tank_03"])
                game.Pair.SendRequest(RemoteEventName.equip_artifact, Gear(item));
            Assert.Equal(
                [ArtifactSlot.MAIN_HAND, ArtifactSlot.RING, ArtifactSlot.AMULET, ArtifactSlot.OFF_HAND],
                hloin.PerkPairs.Select(pair => pair.Slot)
            );

            // A bow takes both hands. It therefore replaces the hammer's perk with its own and
            // leaves the shield's perk without a partner, which gives the pair of perk_wall and
            // null. Ring and amulet stay, so their perks are paired with themselves.
            var request = Gear("wpn_bow_archer_03");
            var tried = ((TryOnItemCallbackModel)game.Pair.SendRequest(RemoteEventName.try_on_artifact, request)).Unit;
            // The server's preview is stored as temporary data beside the real gear, so
            // OriginalPerk still shows what the hero wears.
            hloin.SetTempServerData(tried, game.Inventory.GetArtifactByUID(request.ArtifactId));
            hloin.SetTempPerks([]);
            Assert.Equal(
                [
                    ("perk_thunder", "perk_long_shot"),
                    ("perk_ember", "perk_ember"),
                    ("perk_dawn", "perk_dawn"),
                    ("perk_wall", null),
                ],
                hloin.PerkPairs.Select(pair => (pair.OriginalPerk?.Id, pair.NewPerk?.Id))
            );

            // Takes the first item of this kind from the client's inventory. The saved game must
            // contain one, or the index fails.
            ModeHeroArtifactData Gear(string baseId) =>
                new()
                {
                    UnitId = hloin.Id,
                    ArtifactId = game
                        .Inventory.GetArtifactsByBaseId<ItemArtifact>(baseId, Rarity.None, true, false)[0]
                        .Uid,
                };
        });

    [Fact]
    public void Prices_of_looks_are_added_up_without_locked_ones() =>
        PlaySession.New.WithoutWindow.Run(game =>
        {
            var skins = game.GetService<SkinStorage>();
            var vest = game.GetService<UnitStorage>().GetBattleUnit("hero_1").ItemBody;
            skins.SetSkinItemType(vest);

            // Choosing no dye for an undyed vest is no change, so there is no price to show.
            skins.UpdateSelectedDye(skins.Dyes[0]); // The entry for no dye.
            Assert.Equal("unchanged", DescribePrice());
            skins.UpdateSelectedDye(skins.GetDyeItem("dye_azure"));
            Assert.Equal("soft 300", DescribePrice());
            // The dye stays selected, so the sum is 300 + 400 = 700, which is more than the player
            // has.
            SelectCloak("skin_cloak_wool"); // For 400.
            Assert.Equal("soft 700, too dear", DescribePrice());
            // This cloak takes the place of the woollen one. As it is locked, its price is left
            // out and the sum falls back to the 300 for the dye.
            SelectCloak("skin_cloak_royal");
            Assert.Equal("soft 300, locked", DescribePrice());

            void SelectCloak(string id) =>
                skins.UpdateSelectedSkin("slot_cloak", skins.SkinGroups[0].Skins.Find(skin => skin.ItemId == id));

            string DescribePrice()
            {
                // OperationPrice is only up to date after this call, so the price is worked out
                // again for each description.
                skins.UpdatePrice(vest, [], []);
                var price = skins.OperationPrice;
                string description = "unchanged";
                if (price.IsHaveAnyChanges)
                    description = string.Join(' ', price.ComplexPrice.Select(x => $"{x.ItemId} {x.ItemCount}"));
                if (price.IsNeedShowBankButton)
                    description += ", too dear";
                if (price.IsContainsLockedSkin)
                    description += ", locked";
                return description;
            }
        });

    [Fact]
    public void Each_request_for_a_look_gets_its_own_reply() =>
        PlaySession.New.WithoutWindow.Run(game =>
        {
            var vest = game.GetService<UnitStorage>().GetBattleUnit("hero_1").ItemBody;
            var replies = new List<string>();
            // Both requests are sent before any reply is awaited. Each callback holds its own
            // request's name, so a reply given to the wrong callback would show up in the list.
            foreach (string request in (string[])["first", "second"])
                game.GetService<SkinController>()
                    .ApplyCustomizations(
                        new()
                        {
                            UnitId = "hero_1",
                            ItemId = vest.Uid,
                            ColorDetails = { ColorTemplateId = "dye_azure" },
                        },
                        reply => replies.Add($"{request} {reply.Error}")
                    );
            game.WaitForIdle();
            Assert.Equal(["first ok", "second error_step_done"], replies); // The vest already has this dye then.
        });
}
