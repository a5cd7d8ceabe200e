namespace Korvo.Game.Player;

using Korvo.Core;
using Korvo.Core.DataProvider;
using Korvo.Game.DTO;
using Korvo.UI;

/// <summary>Base class of the player's heroes and workers: their names, levels, prices and gear.</summary>
[IsBase]
public abstract partial class BaseUnit : INotificationBadge, IComparable<BaseUnit>
{
    public const int MAX_STAR_LEVEL = 5;
    public const int MAX_RARITY_LEVEL = (int)Rarity.Divine;
    const int BothHands = -1;
    const int NoSlot = 100;

    INotificationBadge _parentBagde;

    [IsKey]
    public string Id;

    /// <summary>The experience since the current level was reached.</summary>
    public long Exp;

    /// <summary>The experience that the next level needs.</summary>
    public long ExpNeed;

    public int Level;
    public Rarity Rarity;
    public int StarsCount;

    /// <summary>
    /// The price of the next level. Updates change the items of the three price lists instead of replacing them,
    /// because views hold them.
    /// </summary>
    public List<ItemBase> LevelUpPrice { get; } = [];
    public List<ItemBase> StarUpPrice { get; } = [];
    public List<ItemBase> RarityUpPrice { get; } = [];

    /// <summary>Text keys.</summary>
    public string Name = "",
        Description = "";

    /// <summary>Functions that convert characteristics for display, by the characteristic's id.</summary>
    public Dictionary<string, Func<float, float>> OverrideFunctions = [];

    /// <summary>The model string.</summary>
    public string Visual;

    /// <summary>The model string with a previewed appearance; empty without a preview.</summary>
    protected string _tempVisual = "";

    public OrderedDictionary<ArtifactSlot, ArtifactSlotData> ArtifactSlots { get; private set; }

    public List<ArtifactSlotData> Slots => [.. ArtifactSlots.Values];

    public virtual string TemplateId => "";
    public abstract ArtifactSlot MainSlot { get; }

    /// <summary>The unit's slots, in the order in which they are shown.</summary>
    public abstract ArtifactSlot[] UnitSlots { get; }
    public virtual string NameLocale => Name.Translate(true);
    public string DescriptionLocale => Description.Translate();
    public float ExpPercent
    {
        get
        {
            if (ExpNeed > 0)
                return (float)Exp / ExpNeed;
            if (IsMaxLevelReached)
                return 1;
            return 0;
        }
    }

    public long[] ExpData => [Exp, ExpNeed];

    [Unused]
    public string ExpText => $"{Exp} / {ExpNeed}";

    [Unused]
    public string LevelLocale => $"{"hero_info_level".Translate()}: {Level}";
    public float StarsShare => (float)StarsCount / MAX_STAR_LEVEL;
    public virtual bool IsWoman => false;
    public bool IsHero => this is PlayerUnit;

    /// <summary>The unit as a hero, for data paths. Null if the unit is a worker.</summary>
    public PlayerUnit AsHero => this as PlayerUnit;
    public string UnitTypeForServer => IsHero ? "unit" : "worker";

    public string HeroVisual => string.IsNullOrEmpty(_tempVisual) ? Visual : _tempVisual;
    public virtual AvatarSourceData AvatarData => new() { TemplateId = TemplateId, ModelName = "DemoAvatar" };

    public virtual string GetPhotoPresetId() => "Default";

    [Unused]
    public void SetTempVisual(string visual) => _tempVisual = visual;

    [Unused]
    public void ResetTempVisual() => _tempVisual = "";

    public virtual int MaxLevel => StarsCount * 10 + 10;
    public virtual bool IsMaxLevelReached => Level == MaxLevel;
    public int NextLevel => Math.Min(Level + 1, MaxLevel);
    public int NextLevelThroughOne => Level + 2;
    public virtual bool IsStarLevelUpAvailable => IsMaxLevelReached && StarsCount < MAX_STAR_LEVEL;
    public virtual bool IsMaxRarityReached => Rarity == Rarity.Divine;
    public Rarity NextRarity => (Rarity)Math.Min((int)Rarity + 1, MAX_RARITY_LEVEL);
    public Rarity NextRarityThroughOne => (Rarity)Math.Min((int)Rarity + 2, MAX_RARITY_LEVEL);

    /// <summary>The number of tokens that the player has, and the number that the next rarity costs.</summary>
    public virtual long[] RarityTokenData => [0, 300];

    [Unused]
    public virtual INotificationBadge BadgeInterface => this;

    public virtual List<string> GetId() => [Id];

    public virtual INotificationBadge GetParent() => _parentBagde;

    public virtual void SetParent(INotificationBadge parent) => _parentBagde = parent;

    /// <summary>Whether a weapon type needs both hands. Knives do, because rogues hold one in each hand.</summary>
    public static bool IsTwoHandedWeapon(ArtifactType artifactType) =>
        SlotCapabilityByType((int)artifactType) == BothHands;

    /// <summary>Returns the number of the slot for a type of item: -1 for both hands, 100 for none.</summary>
    public static int SlotCapabilityByType(int item_type) =>
        item_type switch
        {
            0 or 2 or 4 or 5 or 12 => (int)ArtifactSlot.MAIN_HAND,
            6 => (int)ArtifactSlot.OFF_HAND,
            1 or 3 or (>= 7 and <= 11) or 13 => BothHands,
            14 or 15 or 16 or 27 => (int)ArtifactSlot.HEAD,
            17 or 18 or 19 or 28 => (int)ArtifactSlot.BODY,
            20 or 21 or 22 or 29 => (int)ArtifactSlot.LEGS,
            23 => (int)ArtifactSlot.BELT,
            24 => (int)ArtifactSlot.RING,
            25 => (int)ArtifactSlot.ARMS,
            26 => (int)ArtifactSlot.AMULET,
            >= 30 and <= 35 => item_type,
            _ => NoSlot,
        };

    public ItemArtifact ItemBySlot(ArtifactSlot slot) =>
        ArtifactSlots != null && ArtifactSlots.TryGetValue(slot, out var data) ? data.Artifact : null;

    public ItemArtifact OriginalItemBySlot(ArtifactSlot slot) =>
        ArtifactSlots != null && ArtifactSlots.TryGetValue(slot, out var data) ? data.OriginalArtifact : null;

    public virtual int CompareTo(BaseUnit other)
    {
        int order = string.CompareOrdinal(TemplateId, other.TemplateId);
        return order != 0 ? order : string.CompareOrdinal(Id, other.Id);
    }

    protected void CreateSlotsData()
    {
        ArtifactSlots = [];
        foreach (var slot in UnitSlots)
        {
            var data = new ArtifactSlotData(slot);
            data.SetParent(this);
            ArtifactSlots.Add(slot, data);
        }
    }

    /// <summary>Sets the items that the unit wears according to the server, and removes all others.</summary>
    protected void ProcessEquippedItems(List<string> itemsId, OrderedDictionary<string, ItemBase> equipedArtifactsList)
    {
        if (ArtifactSlots == null)
            CreateSlotsData();
        ResetTempArtifact();
        foreach (var slot in ArtifactSlots.Values)
            slot.SetOriginalArtifact(null);

        foreach (string id in itemsId ?? [])
        {
            if (!equipedArtifactsList.TryGetValue(id, out var item) || item is not ItemArtifact artifact)
                continue;
            if (ArtifactSlots.TryGetValue(artifact.Config.Slot, out var slot))
                slot.SetOriginalArtifact(artifact);
            artifact.SetHero(AsHero);
        }

        // A two-handed weapon is also shown in the other hand, but does not belong to that slot.
        var weapon = ItemBySlot(ArtifactSlot.MAIN_HAND);
        bool isTwoHanded = weapon is { Config.IsTwoHanded: true };
        if (isTwoHanded && ArtifactSlots.TryGetValue(ArtifactSlot.OFF_HAND, out var otherHand))
            otherHand.SetTempArtifact(weapon);
    }
}
