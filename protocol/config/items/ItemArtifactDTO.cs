namespace Korvo.Game.DTO;

/// <summary>An item that can be equipped, at one level and rarity.</summary>
public sealed class ItemArtifactDTO
{
    public string ID;
    public string BID;
    public string GroupId;
    public string VisualId;
    public ArtifactSlot Slot;
    public ArtifactType Type;
    public int Level;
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
    public int EnergyForReplacement;
    public List<string> ForRoles = [];
    public int AidCost;
}
