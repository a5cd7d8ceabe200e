namespace Korvo.Game.DTO;

/// <summary>One of the player's heroes, or a hero whom he can still invite.</summary>
public sealed class PlayerUnitDto
{
    public string Id;
    public string TemplateId;
    public string VisualId;
    public int Level;
    public Rarity Rarity;
    public List<string> EquippedArtifacts;
    public List<string> EquippedVisualItems;
    public long Exp;
    public long ExpNeed;
    public int Star;
    public List<CharacteristicModel> CalculateParameters = [];

    /// <summary>The hero's power.</summary>
    public int Rating;
    public ShortItemDto LevelUpPrice = Soft(5000);
    public ShortItemDto StarUpPrice = Soft(4000);
    public ShortItemDto RarityUpPrice = Soft(8000);
    public List<PerkDto> UnitPerks;
    public List<ShortItemDto> UpgradeLevelPrice;
    public List<ShortItemDto> UpgradeStarPrice;
    public List<ShortItemDto> UpgradeRarityPrice;
    public int MaxLevel;
    public bool IsMaxLevel;
    public bool IsMaxStar;
    public bool IsMaxRarity;
    public UnitRoleTemplateDTO UnitRole;
    public FactionType Faction;
    public bool IsCanUseRing;
    public bool IsCauUseAmulet;
    public int UpgradeStarTokenCount;

    /// <summary>The tokens that the next rarity costs, or the invitation of a hero who has not joined yet.</summary>
    public int UpgradeRarityTokenCount;

    /// <summary>Whether the hero has joined the player.</summary>
    public bool IsAvailable;

    static ShortItemDto Soft(long value) => ItemType.COIN.Of("soft", value);
}
