namespace Korvo.Workshop;

using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Protocol;

sealed class HeroChapter : IChapter
{
    public void Middle(Turn turn) => Train(turn, heroes: 5, level: 6, Rarity.Uncommon);
    public void Late(Turn turn) => Train(turn, turn.Account.Heroes.Count, turn.Account.Limits.HeroMaxLevelLimit, Rarity.Legendary);

    /// <summary>Each is a level below the one before. Who has no weapon gets the best of his role, up to a rarity.</summary>
    static void Train(Turn turn, int heroes, int level, Rarity best)
    {
        foreach (var (index, hero) in turn.Account.Heroes.Take(heroes).Index().ToArray())
        {
            turn.Grant(ItemType.UNIT.Of(hero.TemplateId));
            hero.Level = Math.Max(1, level - index);
            var weapons = turn.Config.ItemArtifacts.Where(item => item.Slot == ArtifactSlot.MAIN_HAND && item.UnitRole == hero.UnitRole.Id);
            if (hero.EquippedArtifacts.Count == 0 && weapons.LastOrDefault(weapon => weapon.Rarity <= best) is { } weapon) Arm(turn, hero, weapon);
            var worn = hero.EquippedArtifacts.ConvertAll(uid => turn.Config.ItemArtifacts.Find(item => item.ID == turn.Account.Item(uid).TemplateId));
            HeroRules.Apply(hero, worn, turn.Content.Rules, turn.Config, turn.Account.Limits.HeroMaxLevelLimit);
        }
    }

    static void Arm(Turn turn, PlayerUnitDto hero, ItemArtifactDTO weapon)
    {
        var piece = turn.Account.Item(turn.Grant(ItemType.ITEM.Of(weapon.ID))[0].Id);
        piece.Status = ItemStatus.EQUIPPED;
        hero.EquippedArtifacts.Add(piece.Id);
        hero.EquippedVisualItems.Add(weapon.VisualId);
    }
}
