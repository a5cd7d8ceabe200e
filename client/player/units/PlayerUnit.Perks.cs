namespace Korvo.Game.Player;

using Korvo.Game.DTO;

// The hero's own perks, and those of the gear.
public sealed partial class PlayerUnit
{
    static readonly ArtifactSlot[] PerkOrder =
    [
        ArtifactSlot.MAIN_HAND,
        ArtifactSlot.RING,
        ArtifactSlot.AMULET,
        ArtifactSlot.HEAD,
        ArtifactSlot.BODY,
    ];

    public override List<PerkDto> UnitPerks => ShownData.UnitPerks;
    public PerkDto FirstPerk => GetFirstPerk(UnitPerks);

    [Unused]
    public PerkDto FirstPerkOriginal => GetFirstPerk(_serverData.UnitPerks);
    public bool IsHavePerks => FirstPerk != null;

    /// <summary>The hero's own perks, which do not come from an item.</summary>
    public List<PerkDto> OwnPerks =>
        [.. WithoutBasePerks(UnitPerks).Where(perk => string.IsNullOrEmpty(perk.FromArtifactId))];
    public List<PerkPair> PerkPairs => GetPerks();

    public static PerkDto GetFirstPerk(List<PerkDto> sourcePerks) => WithoutBasePerks(sourcePerks).FirstOrDefault();

    static IEnumerable<PerkDto> WithoutBasePerks(List<PerkDto> perks) =>
        (perks ?? []).Where(perk => !perk.Id.Contains("base"));

    /// <summary>
    /// Returns the perks from the hero's gear. Each is paired with the perk that the previewed item would give
    /// instead.
    /// </summary>
    public List<PerkPair> GetPerks()
    {
        var pairs = new List<PerkPair>();
        foreach (var perk in WithoutBasePerks(_serverData.UnitPerks))
            if (FindArtifact(perk.FromArtifactId, out var item))
                AddPair((ItemArtifact)item).OriginalPerk = perk;

        // During a preview, UnitPerks contains the previewed perks.
        foreach (var perk in WithoutBasePerks(UnitPerks).Where(perk => perk.FromArtifactId != null))
        {
            if (!FindArtifact(perk.FromArtifactId, out var source))
                source = artifactsStorage.GetItemByUid(perk.FromArtifactId);
            if (source is not ItemArtifact item)
                continue;

            // Each new perk replaces one of the current perks from the same slot, as long as there are any.
            var replaced = pairs.Find(known => known.NewPerk == null && known.Slot == item.Config.Slot);
            var pair = replaced ?? AddPair(item);
            pair.NewPerk = perk;
            pair.RuneEffectiveness = item.RuneEffectiveness;
            pair.IsEnchantIneffective = item.IsEnchantIneffective;
        }

        // Unlike List.Sort, this keeps the order of the perks from one slot.
        return [.. pairs.Order(Comparer<PerkPair>.Create(SortPerkPair))];

        PerkPair AddPair(ItemArtifact item)
        {
            var pair = perkFactory.Create();
            pair.Slot = item.Config.Slot;
            pairs.Add(pair);
            return pair;
        }
    }

    /// <summary>Sorts by <see cref="PerkOrder"/>. Slots that it does not contain come last.</summary>
    public static int SortPerkPair(PerkPair a, PerkPair b) => GetOrder(a).CompareTo(GetOrder(b));

    static int GetOrder(PerkPair pair)
    {
        int rank = Array.IndexOf(PerkOrder, pair.Slot);
        return rank < 0 ? PerkOrder.Length : rank;
    }
}
