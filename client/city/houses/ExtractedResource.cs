namespace Korvo.Game.Player;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.DTO;
using Korvo.Game.EconomicModifiers;
using Korvo.Protocol;
using Korvo.Settings.Content;
using Korvo.Tools;
using Korvo.UI;

/// <summary>
/// A resource that a building produces. The server sends the count at a certain time. From this, the client computes
/// the current count.
/// </summary>
public sealed class ExtractedResource(
    PlayerCurrencies playerCurrencies,
    PlayerLimits playerLimits,
    Formulas formulas,
    PlayerAccountInfo accountInfo
) : IBubbleShortcut
{
    /// <summary>The fill level, from 0 to 1, above which the bubble for collecting is shown.</summary>
    public const float MINIMAL_RESOURCE_PERCENT = 0.1f;

    // ItemFactory sets these before it calls SetCount.
    public string Uid;
    public string HouseType;

    [Core.DataProvider.IsKey]
    public CurrencyTemplateDto Config;
    public CurrencyConfig VisualConfig;

    long _count;
    long _limit;
    int _speed;

    /// <summary>The time of <see cref="_count"/>, by the server's clock.</summary>
    int _updateTime;

    /// <summary>
    /// The same time by this device's clock. <see cref="ExtractedResourceController"/> updates it when the difference
    /// between the clocks has changed.
    /// </summary>
    DateTimeOffset _timestamp;

    public SpecialReactiveProperty<long> CountReactive { get; } = new(0);
    public SpecialReactiveProperty<float> CompletePercentReactive { get; } = new(0);

    /// <summary>The current count and the limit, for views that show both. The list is always the same object.</summary>
    public SpecialReactiveProperty<List<long>> CountData { get; } = new([0, 0]);
    public SpecialReactiveProperty<bool> IsCanCollectResources { get; } = new(false);

    public int Speed => GetSpeed();

    [Unused]
    public string ComplexId => $"{HouseType};{Config.Id}";

    /// <summary>
    /// Whether the resource is collected automatically. This is only so for the tickets of premium players.
    /// </summary>
    public bool IsCollectedForPlayer => Config.Id == "ticket" && accountInfo.IsPremium.Value;

    public bool IsBubbleShowed() => !IsCollectedForPlayer && CompletePercentReactive.Value > MINIMAL_RESOURCE_PERCENT;

    public string GetTargetId() => HouseType;

    /// <param name="speed">The production per hour, without modifiers.</param>
    public void SetCount(long count, long limit, int speed, int updateTime)
    {
        _count = count;
        _limit = limit;
        _speed = speed;
        _updateTime = updateTime;
        UpdateTimestamp();
        UpdateCount();
    }

    public void UpdateTimestamp() => _timestamp = TimeTools.GetLocalTime(_updateTime);

    public void UpdateCount()
    {
        long limit = GetLimit();
        CountReactive.Value = CalculateCount(limit);
        CompletePercentReactive.Value = limit > 0 ? (float)CountReactive.Value / limit : 0;
        IsCanCollectResources.Value = IsHaveSpaceInInventory();

        CountData.Value[0] = CountReactive.Value;
        CountData.Value[1] = limit;
        CountData.RaiseEvent();
    }

    public long CalculateCount(long limit) =>
        Production.GetStoredAmount(_count, TimeTools.Now - _timestamp, GetSpeed(), limit);

    public bool IsHaveSpaceInInventory()
    {
        var currency = playerCurrencies.GetCurrencyItem(Config.Id);
        if (currency == null)
            return false;

        long limit = playerLimits.GetResourceLimit(Config.Id);
        bool isUnlimited = limit == PlayerLimits.DEFAULT_LIMIT;
        return isUnlimited || currency.Count.Value < limit;
    }

    /// <summary>Returns the production per hour.</summary>
    public int GetSpeed() => Production.GetSpeed(formulas, HouseType, _speed);

    /// <summary>Returns the production per hour without temporary boosts.</summary>
    public int GetSpeedWithoutBoost()
    {
        double speed = formulas.GetModifiedValue(
            ModifierTargetType.building_resource_generation,
            HouseType,
            level: 0,
            MathGroup.general,
            ModificatorCategory.permanent,
            _speed
        );
        return (int)Math.Round(speed);
    }

    public long GetLimit() => Production.GetLimit(formulas, HouseType, _limit);

    public sealed class Factory : Factory<ExtractedResource>;
}
