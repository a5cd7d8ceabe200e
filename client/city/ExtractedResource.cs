namespace Korvo.Game.Player;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.DTO;
using Korvo.Game.EconomicModifiers;
using Korvo.Settings.Content;
using Korvo.Tools;

/// <summary>What a building makes hour by hour. The server says what lay there at a time; the rest is counted on from then.</summary>
public sealed class ExtractedResource(Formulas formulas)
{
    public string Uid;
    public string HouseType;
    [Core.DataProvider.IsKey] public CurrencyTemplateDto Config;
    public CurrencyConfig VisualConfig;

    long _count, _limit;
    int _speed, _updateTime;
    DateTime _timestamp;

    public SpecialReactiveProperty<long> CountReactive { get; } = new(0);
    public SpecialReactiveProperty<float> CompletePercentReactive { get; } = new(0);

    public int Speed => GetSpeed();

    public void SetCount(long count, long limit, int speed, int updateTime)
    {
        (_count, _limit, _speed, _updateTime) = (count, limit, speed, updateTime);
        UpdateTimestamp();
        UpdateCount();
    }

    /// <summary>To be called again whenever the server's clock turns out to differ from what was known.</summary>
    public void UpdateTimestamp() => _timestamp = TimeTools.GetLocalTime(_updateTime);

    public void UpdateCount()
    {
        long limit = GetLimit();
        CountReactive.Value = CalculateCount(limit);
        CompletePercentReactive.Value = limit > 0 ? (float)CountReactive.Value / limit : 0;
    }

    public long CalculateCount(long limit) =>
        (long)Math.Min(Math.Max(Math.Floor((TimeTools.LocalNow - _timestamp).TotalHours * GetSpeed()), 0) + _count, limit);

    /// <summary>The amount made in an hour.</summary>
    public int GetSpeed() =>
        (int)Math.Round(formulas.GetModifiedValue(ModifierTargetType.building_resource_generation, HouseType, 0, MathGroup.general, _speed));
    /// <summary>The same without what lasts only for a time.</summary>
    public int GetSpeedWithoutBoost() => (int)Math.Round(
        formulas.GetModifiedValue(ModifierTargetType.building_resource_generation, HouseType, 0, MathGroup.general, ModificatorCategory.permanent, _speed));

    public long GetLimit() =>
        (long)Math.Round(formulas.GetModifiedValue(ModifierTargetType.building_storage_resource_limit, HouseType, 0, MathGroup.general, _limit));

    public sealed class Factory : Factory<ExtractedResource>;
}
