namespace Korvo.Game.Player;

using Korvo.Core;
using Korvo.Core.DataProvider;
using Korvo.Game.DTO;

/// <summary>What the player's heroes and workers have in common: who they are, how far they have come and what they wear.</summary>
[IsBase]
public abstract partial class BaseUnit : IComparable<BaseUnit>
{
    [IsKey] public string Id;
    /// <summary>The experience within the level, and what the next one needs.</summary>
    public long Exp, ExpNeed;
    public int Level;
    public Rarity Rarity;
    public int StarsCount;
    /// <summary>Text keys.</summary>
    public string Name = "", Description = "";

    /// <summary>How some characteristics are shown, by their ids.</summary>
    public Dictionary<string, Func<float, float>> OverrideFunctions = [];

    /// <summary>The model string.</summary>
    public string Visual;
    /// <summary>That of a preview; empty when there is none.</summary>
    protected string _tempVisual = "";

    public OrderedDictionary<ArtifactSlot, ArtifactSlotData> ArtifactSlots { get; private set; }

    public virtual string TemplateId => "";
    public abstract ArtifactSlot MainSlot { get; }
    /// <summary>In the order in which they are shown.</summary>
    public abstract ArtifactSlot[] UnitSlots { get; }
    public virtual string NameLocale => Name.Translate();
    public string DescriptionLocale => Description.Translate();
    public float ExpPercent => ExpNeed > 0 ? (float)Exp / ExpNeed : 0;
    public long[] ExpData => [Exp, ExpNeed];

    public string HeroVisual => string.IsNullOrEmpty(_tempVisual) ? Visual : _tempVisual;
    public virtual AvatarSourceData AvatarData => new() { TemplateId = TemplateId, ModelName = "DemoAvatar" };
    public virtual string GetPhotoPresetId() => "Default";
    public void SetTempVisual(string visual) => _tempVisual = visual;
    public void ResetTempVisual() => _tempVisual = "";

    public virtual int NextLevel => Level + 1;
    public Rarity NextRarity => Rarity < Rarity.Divine ? Rarity + 1 : Rarity.Divine;
    public virtual bool IsMaxRarityReached => false;

    /// <summary>By its kind; rogues hold a knife in each hand.</summary>
    public static bool IsTwoHandedWeapon(ArtifactType artifactType) => artifactType is ArtifactType.Wpn_Sword_2H or ArtifactType.Wpn_Hammer_2H
        or ArtifactType.Wpn_Knife or ArtifactType.Wpn_Staff or ArtifactType.Wpn_Spear or ArtifactType.Wpn_Halberd or ArtifactType.Wpn_Bow
        or ArtifactType.Wpn_Handcanno;

    public ItemArtifact ItemBySlot(ArtifactSlot slot) => ArtifactSlots != null && ArtifactSlots.TryGetValue(slot, out var data) ? data.Artifact : null;
    public ItemArtifact OriginalItemBySlot(ArtifactSlot slot) =>
        ArtifactSlots != null && ArtifactSlots.TryGetValue(slot, out var data) ? data.OriginalArtifact : null;

    public virtual int CompareTo(BaseUnit other) =>
        string.CompareOrdinal(TemplateId, other.TemplateId) is not 0 and var order ? order : string.CompareOrdinal(Id, other.Id);

    protected void CreateSlotsData()
    {
        ArtifactSlots = [];
        foreach (var slot in UnitSlots) ArtifactSlots.Add(slot, new(slot));
    }

    /// <summary>Puts on what the server says the unit wears, and takes off everything else.</summary>
    protected void ProcessEquippedItems(List<string> itemsId, OrderedDictionary<string, ItemBase> equipedArtifactsList)
    {
        if (ArtifactSlots == null) CreateSlotsData();
        ResetTempArtifact();
        foreach (var slot in ArtifactSlots.Values) slot.SetOriginalArtifact(null);
        foreach (string id in itemsId ?? [])
        {
            if (!equipedArtifactsList.TryGetValue(id, out var item) || item is not ItemArtifact artifact) continue;
            if (ArtifactSlots.TryGetValue(artifact.Config.Slot, out var slot)) slot.SetOriginalArtifact(artifact);
            artifact.SetHero(this as PlayerUnit);
        }
        if (ItemBySlot(ArtifactSlot.MAIN_HAND) is { Config.IsTwoHanded: true } weapon && ArtifactSlots.TryGetValue(ArtifactSlot.OFF_HAND, out var otherHand))
            otherHand.SetTempArtifact(weapon);
    }
}
