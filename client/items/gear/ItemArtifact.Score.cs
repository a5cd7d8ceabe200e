namespace Korvo.Game.DTO;

// How good a piece is, as one number by which lists are sorted and better equipment is suggested.
public partial class ItemArtifact
{
    public float RuneBonusValue => IsHaveRune ? Math.Clamp(0.3f * RuneLevelDifference + 1.55f, 0, 2.25f) : 0;
    public float RuneDressedBonusValue => IsHaveRune ? Math.Clamp(0.3f * RuneLevelDifference + 1.8f, 0.25f, 2.5f) : 0;

    float EnchantLevelDifference => _enchantTemplate.Level - ItemLevel;

    public void CalculateGearScore() =>
        _gearScore = base.GetGearScore() + (Config.IsPvp ? _context.UISettings.GearScoreSettings.PvpMultiplier : 0);

    /// <summary>As the card shows it.</summary>
    public float GearScore => MathF.Round(GetGearScoreWithInventoryBonuses(), 1);

    public override float GetGearScore() => _gearScore;

    public float GetGearScoreWithInventoryBonuses() =>
        _gearScore + RuneBonusValue + (IsHaveEnchant ? Math.Clamp(0.1f * EnchantLevelDifference + 0.35f, 0, 0.75f) : 0);

    /// <summary>
    /// A little more than in the inventory, so that an equal piece is not suggested in place of a worn one.
    /// </summary>
    public float GetGearScoreWithDressedBonuses() =>
        _gearScore
        + RuneDressedBonusValue
        + (IsHaveEnchant ? Math.Clamp(0.1f * EnchantLevelDifference + 0.5f, 0.1f, 0.9f) : 0);

    public float GetEffectiveLevel() => Config.EffectiveLevel;

    public bool IsNeedConsiderEffectiveLevel() =>
        _context.UISettings.GearScoreSettings.GroupBoostTypes.Contains(Config.Type);

    public override int CompareValues(ItemBase other)
    {
        if (other == null || other.ItemType != ItemType)
            return base.CompareValues(other);
        var gear = other as ItemArtifact;
        int order = (gear?.GetGearScoreWithInventoryBonuses() ?? other.GetGearScore()).CompareTo(
            GetGearScoreWithInventoryBonuses()
        );
        if (order == 0 && gear != null)
            order = Math.Sign(ArtifactType - gear.ArtifactType);
        return order != 0 ? order : string.CompareOrdinal(ItemId, other.ItemId);
    }

    /// <summary>The order in which pieces of one group count for more.</summary>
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
