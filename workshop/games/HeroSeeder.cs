namespace Korvo.Workshop;

using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Remote;

/// <summary>
/// Trains and equips the heroes by the server's rules, after granting the price of each step. Also grants tokens for
/// the next heroes.
/// </summary>
sealed class HeroSeeder : ISeeder
{
    public void SeedMiddleGame(Turn turn)
    {
        turn.Account.Info.TowerLevel = Math.Max(turn.Account.Info.TowerLevel, 6);
        TrainHeroes(turn, heroCount: 5, level: 6, Rarity.Uncommon);
        EquipEmptySlots(
            turn,
            Rarity.Uncommon,
            "chr_helms_{0}_01",
            "chr_body_{0}_01",
            "arm_shield_02",
            "jwl_amulet_01",
            "jwl_ring_01"
        );
        // To invite the first two of these heroes, and to promote the third.
        turn.Grant(
            ItemType.TOKEN_RARITY.Of("hero_6", 12),
            ItemType.TOKEN_RARITY.Of("hero_12", 14),
            ItemType.TOKEN_RARITY.Of("hero_1", 12)
        );
    }

    public void SeedLateGame(Turn turn)
    {
        turn.Account.Info.TowerLevel = Math.Max(turn.Account.Info.TowerLevel, 21);
        TrainHeroes(turn, turn.Account.Heroes.Count, turn.Account.Limits.HeroMaxLevelLimit, Rarity.Legendary);
        foreach (var (index, hero) in turn.Account.Heroes.Index())
        {
            var targetRarity = Rarity.Mythic - index % 5; // The heroes have different rarities.
            while (hero.Rarity < targetRarity)
            {
                var tokens = ItemType.TOKEN_RARITY.Of(hero.TemplateId, hero.UpgradeRarityTokenCount);
                List<ShortItemDto> price = [.. hero.UpgradeRarityPrice, tokens];
                UpgradeHero(turn, hero, UnitUpRequestDto.RARITY_UP_CMD_EVENT, (int)hero.Rarity + 1, price);
            }
        }
        turn.Grant(ItemType.TOKEN_RARITY.Of("hero_1", 400));
        EquipEmptySlots(
            turn,
            Rarity.Legendary,
            "chr_helms_{0}_02",
            "chr_body_{0}_02",
            "arm_shield_04",
            "jwl_amulet_02",
            "jwl_ring_03"
        );
    }

    /// <summary>
    /// Trains heroes, each to one level less than the one before. A hero without gear gets the best weapon for his
    /// role, up to a rarity.
    /// </summary>
    static void TrainHeroes(Turn turn, int heroCount, int level, Rarity maxRarity)
    {
        foreach (var (index, hero) in turn.Account.Heroes.Take(heroCount).Index().ToArray())
        {
            // The account contains all heroes from the start. This makes the hero available.
            turn.Grant(ItemType.UNIT.Of(hero.TemplateId));
            while (hero.Level < Math.Min(level - index, turn.Account.Limits.HeroMaxLevelLimit))
            {
                if (hero.IsMaxLevel) // for the hero's stars
                    UpgradeHero(turn, hero, UnitUpRequestDto.STAR_UP_CMD_EVENT, hero.Star + 1, hero.UpgradeStarPrice);
                else
                    UpgradeHero(
                        turn,
                        hero,
                        UnitUpRequestDto.LEVEL_UP_CMD_EVENT,
                        hero.Level + 1,
                        hero.UpgradeLevelPrice
                    );
            }

            if (hero.EquippedArtifacts.Count > 0)
                continue;
            // The best weapon of a kind is the last one in the table.
            var weapon = turn.Config.ItemArtifacts.FindLast(item =>
                item.Slot == ArtifactSlot.MAIN_HAND && item.UnitRole == hero.UnitRole.Id && item.Rarity <= maxRarity
            );
            if (weapon != null)
                EquipItem(turn, hero, weapon.ID);
        }
    }

    /// <summary>
    /// Fills empty slots, because the game would otherwise warn before every battle. {0} in an item's id stands for the
    /// weight of armour that suits the hero.
    /// </summary>
    static void EquipEmptySlots(Turn turn, Rarity maxRarity, params string[] itemPatterns)
    {
        foreach (var hero in turn.Account.Heroes.Where(hero => hero.EquippedArtifacts.Count > 0))
        {
            string weight = GearSelection.GetArmourWeight(hero.UnitRole.UnitClass);
            foreach (string pattern in itemPatterns)
            {
                string baseId = string.Format(pattern, weight);
                var gear = turn
                    .Config.ItemArtifacts.Where(item => item.BID == baseId && item.Rarity <= maxRarity)
                    .MaxBy(item => item.Rarity);
                bool isOpen = gear.Slot switch
                {
                    ArtifactSlot.AMULET => hero.IsCauUseAmulet,
                    ArtifactSlot.RING => hero.IsCanUseRing,
                    _ => true,
                };
                var worn = turn.FindItems(hero.EquippedArtifacts).Select(turn.GetGearTemplate);
                bool isFilled = worn.Any(other =>
                    other.Slot == gear.Slot || other.IsTwoHanded && gear.Slot == ArtifactSlot.OFF_HAND
                );
                if (isOpen && !isFilled)
                    EquipItem(turn, hero, gear.ID);
            }
        }
    }

    static void UpgradeHero(Turn turn, PlayerUnitDto hero, string command, int targetLevel, List<ShortItemDto> price)
    {
        turn.GrantBeyondLimits(price);
        turn.ExecuteRequest(
            RemoteEventName.unit_up,
            new UnitUpRequestDto
            {
                UnitId = hero.Id,
                EventCmd = command,
                Level = targetLevel,
            }
        );
    }

    static void EquipItem(Turn turn, PlayerUnitDto hero, string item) =>
        turn.EquipItem(hero.Id, turn.Grant(ItemType.ITEM.Of(item))[0].Id);
}
