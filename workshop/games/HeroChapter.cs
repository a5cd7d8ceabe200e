/*
 * Raises and equips heroes through server requests, granting the price or the item just before the
 * request that uses it. Both stages lift the tower level first and then call Train, which repeats
 * Raise up to a hero's level and hands out weapons through Dress. Late goes on to rarities and
 * body armour, and relies on Train having given the weapons.
 */
namespace Korvo.Workshop;

using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Remote;
using Korvo.Remote.RemoteData;

/// <summary>Heroes who have risen and dressed by the rules, each step with its price given first; the next to come has his letters waiting.</summary>
sealed class HeroChapter : IChapter
{
    public void Middle(Turn turn)
    {
        turn.Account.Info.TowerLevel = Math.Max(turn.Account.Info.TowerLevel, 5);
        Train(turn, heroes: 5, level: 6, Rarity.Uncommon);
        turn.Grant(ItemType.TOKEN_RARITY.Of("hero_6", 12), ItemType.TOKEN_RARITY.Of("hero_12", 14), ItemType.TOKEN_RARITY.Of("hero_1", 12));
    }

    public void Late(Turn turn)
    {
        turn.Account.Info.TowerLevel = Math.Max(turn.Account.Info.TowerLevel, 20);
        Train(turn, turn.Account.Heroes.Count, turn.Account.Limits.HeroMaxLevelLimit, Rarity.Legendary);
        // Targets repeat after five heroes: index 0 aims at Mythic, index 4 at four steps below,
        // index 5 at Mythic again. The loop ends only because the request raises the rarity of
        // this same hero object.
        foreach (var (index, hero) in turn.Account.Heroes.Index())
            while (hero.Rarity < Rarity.Mythic - index % 5)
                Raise(turn, hero, UnitUpRequestDto.RARITY_UP_CMD_EVENT, (int)hero.Rarity + 1,
                    [.. hero.UpgradeRarityPrice, ItemType.TOKEN_RARITY.Of(hero.TemplateId, hero.UpgradeRarityTokenCount)]);
        turn.Grant(ItemType.TOKEN_RARITY.Of("hero_1", 400));
        // The first three keep what they came with.
        foreach (var hero in turn.Account.Heroes.Where(hero => hero.EquippedArtifacts.Count == 1))
        {
            string weight = hero.UnitRole.UnitClass switch
            {
                "mage" or "healer" => "cloth",
                "archer" or "assassin" => "light",
                "tank" => "heavy",
                _ => "medium"
            };
            // A mage, for example, gets the last table row whose BID is chr_body_cloth_02.
            Dress(turn, hero, turn.Config.ItemArtifacts.FindLast(item => item.BID == $"chr_body_{weight}_02").ID);
        }
    }

    /// <summary>Each is a level below the one before. Who has no weapon gets the best of his role, up to a rarity.</summary>
    static void Train(Turn turn, int heroes, int level, Rarity best)
    {
        // With level 6 and five heroes the targets are 6, 5, 4, 3 and 2. The array is a snapshot,
        // so changes to the hero list inside the loop cannot break the enumeration.
        foreach (var (index, hero) in turn.Account.Heroes.Take(heroes).Index().ToArray())
        {
            turn.Grant(ItemType.UNIT.Of(hero.TemplateId));
            // A hero at the maximum for his stars must gain a star before his level can rise
            // further.
            while (hero.Level < Math.Min(level - index, turn.Account.Limits.HeroMaxLevelLimit))
                if (hero.IsMaxLevel) Raise(turn, hero, UnitUpRequestDto.STAR_UP_CMD_EVENT, hero.Star + 1, hero.UpgradeStarPrice);
                else Raise(turn, hero, UnitUpRequestDto.LEVEL_UP_CMD_EVENT, hero.Level + 1, hero.UpgradeLevelPrice);
            var weapons = turn.Config.ItemArtifacts.Where(item => item.Slot == ArtifactSlot.MAIN_HAND && item.UnitRole == hero.UnitRole.Id);
            // Table order decides which weapon is best; if none fits, the hero stays without one.
            if (hero.EquippedArtifacts.Count == 0 && weapons.LastOrDefault(weapon => weapon.Rarity <= best) is { } weapon) Dress(turn, hero, weapon.ID);
        }
    }

    static void Raise(Turn turn, PlayerUnitDto hero, string step, int to, List<ShortItemDto> price)
    {
        turn.GrantBeyondLimits(price);
        turn.Ask(RemoteEventName.unit_up, new UnitUpRequestDto { UnitId = hero.Id, EventCmd = step, Level = to });
    }

    static void Dress(Turn turn, PlayerUnitDto hero, string item) => turn.Ask(RemoteEventName.equip_artifact,
        new ModeHeroArtifactData { UnitId = hero.Id, UnitType = "unit", ArtifactId = turn.Grant(ItemType.ITEM.Of(item))[0].Id });
}
