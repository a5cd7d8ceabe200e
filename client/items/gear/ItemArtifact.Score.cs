namespace Korvo.Game.DTO;

// The gear score: a number for the quality of a piece. It is used to sort lists and to find better gear.
public partial class ItemArtifact
{
    public float RuneBonusValue => IsHaveRune ? Math.Clamp(0.3f * RuneLevelDifference + 1.55f, 0, 2.25f) : 0;
    public float RuneDressedBonusValue => IsHaveRune ? Math.Clamp(0.3f * RuneLevelDifference + 1.8f, 0.25f, 2.5f) : 0;

    float EnchantLevelDifference => _enchantTemplate.Level - ItemLevel;

    public void CalculateGearScore() =>
        _gearScore = base.GetGearScore() + (Config.IsPvp ? _context.UISettings.GearScoreSettings.PvpMultiplier : 0);

    /// <summary>The score that the card of the piece shows.</summary>
    public float GearScore => MathF.Round(GetGearScoreWithInventoryBonuses(), 1);

    public override float GetGearScore() => _gearScore;

    public float GetGearScoreWithInventoryBonuses() =>
        _gearScore + RuneBonusValue + (IsHaveEnchant ? Math.Clamp(0.1f * EnchantLevelDifference + 0.35f, 0, 0.75f) : 0);

    /// <summary>
    /// Returns the score of the piece while a hero wears it. This score is a little higher than that in the inventory,
    /// so that an equally good piece is not suggested as a replacement.
    /// </summary>
    public float GetGearScoreWithDressedBonuses() =>
        _gearScore
        + RuneDressedBonusValue
        + (IsHaveEnchant ? Math.Clamp(0.1f * EnchantLevelDifference + 0.5f, 0.1f, 0.9f) : 0);

    public float GetEffectiveLevel() => Config.EffectiveLevel;

    public bool IsNeedConsiderEffectiveLevel() =>
        _context.UISettings.GearScoreSettings.GroupBoostTypes.Contains(Config.Type);

    /// <summary>Compares two pieces. Higher scores come first. If they are equal, lower types come first.</summary>
    public override int CompareValues(ItemBase other)
    {
        if (other is not ItemArtifact gear || gear.ItemType != ItemType)
            return base.CompareValues(other);

        int order = gear.GetGearScoreWithInventoryBonuses().CompareTo(GetGearScoreWithInventoryBonuses());
        if (order == 0)
            order = Math.Sign(ArtifactType - gear.ArtifactType);
        return order != 0 ? order : string.CompareOrdinal(ItemId, other.ItemId);
    }

    /// <summary>Compares two pieces by score. Pieces of the given group get a bonus.</summary>
    public int CompareValuesConsiderGroup(ItemArtifact other, string groupId)
    {
        if (other == null || other.ItemType != ItemType)
            return base.CompareValues(other);
        int order = Score(other).CompareTo(Score(this));
        return order != 0 ? order : string.CompareOrdinal(ItemId, other.ItemId);

        float Score(ItemArtifact item) =>
            item.GetGearScoreWithInventoryBonuses()
            + (item.GroupId == groupId ? _context.UISettings.GearScoreSettings.EqualGroupIdBoost : 0);
    }
}
