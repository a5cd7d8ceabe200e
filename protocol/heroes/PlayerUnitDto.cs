namespace Korvo.Game.DTO;

/// <summary>One of the player's heroes.</summary>
public sealed class PlayerUnitDto
{
    public string Id,
        TemplateId,
        VisualId;
    public int Level;
    public Rarity Rarity;
    public List<string> EquippedArtifacts,
        EquippedVisualItems;
    public long Exp,
        ExpNeed;
    public int Star;
    public List<CharacteristicModel> CalculateParameters = [];
    public int Rating;
    public ShortItemDto LevelUpPrice = Soft(5000);
    public ShortItemDto StarUpPrice = Soft(4000);
    public ShortItemDto RarityUpPrice = Soft(8000);
    public List<PerkDto> UnitPerks;
    public List<ShortItemDto> UpgradeLevelPrice,
        UpgradeStarPrice,
        UpgradeRarityPrice;
    public int MaxLevel;
    public bool IsMaxLevel,
        IsMaxStar,
        IsMaxRarity;
    public UnitRoleTemplateDTO UnitRole;
    public FactionType Faction;
    public bool IsCanUseRing,
        IsCauUseAmulet;
    public int UpgradeStarTokenCount,
        UpgradeRarityTokenCount;
    public bool IsAvailable;

    static ShortItemDto Soft(long value) => ItemType.COIN.Of("soft", value);
}
