namespace Korvo.Tests.Heroes;

using Korvo.Battle;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.Skins;
using Korvo.LocalServer;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.Remote.RemoteData;

[Collection(nameof(SingleClientCollection))]
public sealed class HeroModelTests
{
    [Fact]
    public void Updating_heroes_moves_items_drops_old_prices_and_skips_unknown_heroes() =>
        PlaySession.Middle.WithoutWindow.Run(game =>
        {
            game.AllowErrors("Can't find character config nobody");
            var units = game.GetService<UnitStorage>();
            var hloin = units.GetBattleUnit("hero_3");
            var conrad = units.GetBattleUnit("hero_5");
            game.Pair.SendRequest(
                RemoteEventName.equip_artifact,
                new ModeHeroArtifactData { UnitId = conrad.Id, ArtifactId = hloin.ItemOffHand.Uid }
            );
            Assert.Null(hloin.ItemOffHand);
            Assert.Equal("Conrad", conrad.ItemOffHand.HeroName);

            List<PlayerUnitDto> records = null;
            game.RunTurn(turn => records = Json.Copy(turn.Account.Heroes));
            var record = records.Find(hero => hero.Id == hloin.Id);
            record.UpgradeStarPrice = [ItemType.COIN.Of("wood", 3)];
            record.ExpNeed = 0;
            record.MaxLevel = record.Level;
            records.Insert(
                0,
                new()
                {
                    Id = "stranger",
                    VisualId = "nobody",
                    IsAvailable = true,
                }
            );
            units.UpdateBattleUnits(records, game.GetService<DynamicConfig>(), game.Inventory.EquippedItems);
            Assert.Equal("wood", hloin.StarUpPrice.Single().ItemId);
            Assert.Equal(1, hloin.ExpPercent);
            Assert.Null(units.GetBattleUnit("stranger"));
        });

    [Fact]
    public void Heroes_who_have_not_joined_do_not_count_for_power_or_readiness() =>
        PlaySession.New.WithoutWindow.Run(game =>
        {
            var units = game.GetService<UnitStorage>();
            int power = 0;
            game.RunTurn(turn => power = turn.Account.GetSquadPower(turn.Config.GetMission("camp_1_5")));
            var checker = game.GetService<PrepareToBattleChecker>();
            checker.Check(null);

            Assert.True(units.BattleUnits.Count > units.JoinedUnitsCount);
            Assert.Equal(units.BattleUnits.OrderBy(hero => hero.TemplateId, StringComparer.Ordinal), units.BattleUnits);
            Assert.Equal(units.JoinedUnits, units.BarracksUnits.Take(units.JoinedUnitsCount));
            Assert.Equal(power, units.UnitsPowerForDeck);
            Assert.All(checker.LastCheckData.FailedHeroesId, id => Assert.True(units.GetBattleUnit(id).IsAvailable));
        });

    [Fact]
    public void A_level_up_is_offered_only_with_enough_coins_and_barracks_level() =>
        PlaySession.Middle.WithoutWindow.Run(game =>
        {
            var units = game.GetService<UnitStorage>();
            var hloin = units.GetBattleUnit("hero_3");
            bool IsOfferedAfter(Action<Turn> change)
            {
                game.RunTurn(change)
                    .RunTurn(turn => turn.Refresh(RemoteEventName.player, RemoteEventName.player_limit))
                    .WaitForIdle();
                return hloin.IsLevelUpPossible;
            }
            Assert.True(hloin.IsLevelUpPossible);
            Assert.False(IsOfferedAfter(turn => turn.Account.Limits.HeroMaxLevelLimit = 4));
            Assert.True(IsOfferedAfter(turn => turn.Account.Limits.HeroMaxLevelLimit = 5));
            Assert.False(IsOfferedAfter(turn => turn.Pay(ItemType.COIN.Of("soft", turn.Account.CountItems("soft")))));
        });

    [Fact]
    public void A_tower_hero_can_be_invited_once_the_required_floor_is_won() =>
        PlaySession.Middle.WithoutWindow.Run(game =>
        {
            var units = game.GetService<UnitStorage>();
            var hero = units.GetBattleUnit("hero_7");
            game.RunTurn(turn => turn.Grant(ItemType.TOKEN_RARITY.Of("hero_7", 100))).WaitForIdle();
            Assert.True(hero.IsNeedShowLockedGlow);
            Assert.False(hero.IsInvitable);
            game.RunTurn(turn =>
                {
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
            foreach (string item in (string[])["arm_shield_04", "jwl_amulet_02", "jwl_ring_03", "wpn_hammer_tank_03"])
                game.Pair.SendRequest(RemoteEventName.equip_artifact, Gear(item));
            Assert.Equal(
                [ArtifactSlot.MAIN_HAND, ArtifactSlot.RING, ArtifactSlot.AMULET, ArtifactSlot.OFF_HAND],
                hloin.PerkPairs.Select(pair => pair.Slot)
            );

            var request = Gear("wpn_bow_archer_03");
            var tried = ((TryOnItemCallbackModel)game.Pair.SendRequest(RemoteEventName.try_on_artifact, request)).Unit;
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
    public void Prices_of_looks_are_added_up_and_each_request_gets_its_own_reply() =>
        PlaySession.New.WithoutWindow.Run(game =>
        {
            var units = game.GetService<UnitStorage>();
            var skins = game.GetService<SkinStorage>();
            var vest = units.GetBattleUnit("hero_1").ItemBody;
            var price = skins.OperationPrice;
            skins.SetSkinItemType(vest);
            var picks = new (Action, string)[]
            {
                (() => skins.UpdateSelectedDye(skins.Dyes[0]), "unchanged"),
                (() => skins.UpdateSelectedDye(skins.GetDyeItem("dye_azure")), "soft 300"),
                (() => Skin("skin_cloak_wool"), "soft 700, too dear"),
                (() => Skin("skin_cloak_royal"), "soft 300, locked"),
            };
            foreach (var (pick, expected) in picks)
            {
                pick();
                skins.UpdatePrice(vest, [], []);
                string description = "unchanged";
                if (price.IsHaveAnyChanges)
                    description = string.Join(' ', price.ComplexPrice.Select(x => $"{x.ItemId} {x.ItemCount}"));
                if (price.IsNeedShowBankButton)
                    description += ", too dear";
                if (price.IsContainsLockedSkin)
                    description += ", locked";
                Assert.Equal(expected, description);
            }

            var answers = new List<string>();
            foreach (string caller in (string[])["first", "second"])
                game.GetService<SkinController>()
                    .ApplyCustomizations(
                        new()
                        {
                            UnitId = "hero_1",
                            ItemId = vest.Uid,
                            ColorDetails = { ColorTemplateId = "dye_azure" },
                        },
                        reply => answers.Add($"{caller} {reply.Error}")
                    );
            game.WaitForIdle();
            Assert.Equal(["first ok", "second error_step_done"], answers);

            void Skin(string id) =>
                skins.UpdateSelectedSkin("slot_cloak", skins.SkinGroups[0].Skins.Find(skin => skin.ItemId == id));
        });
}
