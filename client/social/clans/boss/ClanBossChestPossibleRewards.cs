namespace Korvo.Social;

using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;

/// <summary>The possible contents of a clan chest.</summary>
public sealed class ClanBossChestPossibleRewards
{
    /// <summary>The possible gear, sorted by probability.</summary>
    public List<ItemBase> PossibleArtifacts { get; } = [];
    public List<ItemBase> PossibleOtherRewards { get; } = [];
    public int Level { get; private set; }
    public ContentReference Icon { get; private set; }

    public void Update(IEnumerable<ItemBase> items, int level, ContentReference icon)
    {
        Level = level;
        Icon = icon;
        PossibleArtifacts.Clear();
        PossibleOtherRewards.Clear();
        foreach (var item in items)
        {
            if (item.ItemType != ItemType.ITEM)
                PossibleOtherRewards.Add(item);
            else if (GetDropChance(item) > 0) // In whole per cent, so it is 0 for very rare gear.
                PossibleArtifacts.Add(item);
        }
        PossibleArtifacts.Sort((one, other) => GetDropChance(other).CompareTo(GetDropChance(one)));
    }

    static float GetDropChance(ItemBase item) => (item as ChanceItemArtifact)?.DropChance ?? 0;
}
