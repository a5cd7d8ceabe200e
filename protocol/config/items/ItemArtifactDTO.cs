namespace Korvo.Game.DTO;

/// <summary>An item that can be equipped, at one level and rarity.</summary>
public sealed class ItemArtifactDTO
{
    public string ID;

    /// <summary>The id that all rarities of the item have in common.</summary>
    public string BID;
    public string GroupId;
    public string VisualId;
    public ArtifactSlot Slot;
    public ArtifactType Type;
    public int Level;

    /// <summary>The level for comparing items of different rarity.</summary>
    public float EffectiveLevel;
    public Rarity Rarity;
    public List<CharacteristicModel> Parameters = [];
    public List<string> Perks = [];
    public List<ShortItemDto> Cost = [];
    public string UnitRole;
    public string MainCategory;
    public string SubCategory;
    public bool IsVisible;
    public List<string> SkinSlots = [];
    public bool IsTwoHanded;
    public bool IsPvp;
    public List<PerkDto> PerkTemplates = [];

    /// <summary>The haggling energy for offering this item to a citizen who has asked for another one.</summary>
    public int EnergyForReplacement;
    public List<string> ForRoles = [];

    /// <summary>The credits for asking the clan for this item; 0 if that is not possible.</summary>
    public int AidCost;
}
