namespace Korvo.MiniGame;

using Korvo.Engine;

/// <summary>The thermometer. It shows the heat of the metal, and the zones that are good for forging.</summary>
public sealed class MiniGameTemperatureProgressComponent : Component
{
    enum StatusIndicator
    {
        bad = 0,
        mid = 1,
        good = 2,
    }

    /// <summary>
    /// How many times as much rarity as progress a hit on the marked point adds, at the limits of the green and the
    /// yellow zone. The item is finished at a certain progress, so this ratio decides how rare it becomes.
    /// </summary>
    const float K_GREEN_VALUE = 3.55f,
        K_YELLOW_VALUE = 2.55f;

    /// <summary>An object that is as high as the scale.</summary>
    [Authored("scaleBar")]
    RectTransform _perfectTemperatureParentObject;

    [Authored("grades")]
    SceneObject _indicatorsIconVisualParent;

    /// <summary>The pointer as an object. <see cref="_temperatureProgressIndicator"/> is its position.</summary>
    [Authored("pointer")]
    SceneObject _tempIndicator;

    [Authored("hotGround")]
    SceneObject _defaultTempBack;

    /// <summary>The background without zones, not only for cooling.</summary>
    [Authored("coolGround")]
    SceneObject _coolingTempBack;

    [Authored("green")]
    RectTransform _perfectTemperatureRect;

    [Authored("yellow")]
    RectTransform _middleTemperatureRect;

    [Authored("pointerRect")]
    RectTransform _temperatureProgressIndicator;

    [Authored("goodIcon")]
    SceneObject _tempProgressIndicatorGoodIcon;

    [Authored("midIcon")]
    SceneObject _tempProgressIndicatorMidIcon;

    [Authored("badIcon")]
    SceneObject _tempProgressIndicatorBadIcon;

    [Authored("midGround")]
    SceneObject _tempProgresIndicatorMidBack;

    [Authored("badGround")]
    SceneObject _tempProgresIndicatorBadBack;

    /// <summary>The size of the two zones, in degrees on both sides of the perfect temperature.</summary>
    float _greenDelta,
        _yellowDelta;

    /// <summary>Calculates and shows the two zones, and returns their sizes.</summary>
    public void InitTempSpots(Scenario scenario, out float green, out float yellow)
    {
        var item = scenario.MainItem;
        _greenDelta = GetZoneSize(item, K_GREEN_VALUE);
        _yellowDelta = GetZoneSize(item, K_YELLOW_VALUE);
        PlaceZone(_perfectTemperatureRect, item, _greenDelta);
        PlaceZone(_middleTemperatureRect, item, _yellowDelta);
        green = _greenDelta;
        yellow = _yellowDelta;
    }

    /// <summary>
    /// Returns the size of a zone. At its edge, a hit on the marked point adds k times as much rarity as progress.
    /// </summary>
    static float GetZoneSize(DraggedItem item, float k)
    {
        // What a hit adds at the perfect temperature. Each degree of difference takes away the same amount of it, as in
        // DraggedItem.GetRarityGain and AddForgingProgress.
        float rarity = item.PersonalRarityIndex * item.HitPointSuccessHitValue;
        float rarityPerDegree = item.PersonalRarityIndex / item.HeatRarityChangeDegreeValue;
        float progress = item.PersonalProgressIndex;
        float progressPerDegree = progress / item.HeatProgressChangeDegreeValue;

        // The solution of: rarity - size * rarityPerDegree = k * (progress - size * progressPerDegree)
        return (rarity - k * progress) / (rarityPerDegree - k * progressPerDegree);
    }

    void PlaceZone(RectTransform zone, DraggedItem item, float delta)
    {
        float height = _perfectTemperatureParentObject.Height;
        float halfZone = delta / (item.MaxHeatDegreeValue - item.LowestHeatBorderValue) * height;
        float middle = GetPosition(item.PerfectHeatDegreeValue, item);
        // Cuts off the parts of the zone that are outside the scale.
        float bottom = Math.Max(middle - halfZone, 0);
        float top = Math.Min(middle + halfZone, height);

        zone.AnchoredPosition = zone.AnchoredPosition with { Y = bottom };
        zone.SizeDelta = zone.SizeDelta with { Y = Math.Max(top - bottom, 0) };
    }

    float GetPosition(float degrees, DraggedItem item) =>
        CalculateTempPosition(degrees, item.LowestHeatBorderValue, item.MaxHeatDegreeValue)
        * _perfectTemperatureParentObject.Height;

    public static float CalculateTempPosition(float heat, float lowest, float highest) =>
        (Math.Clamp(heat, lowest, highest) - lowest) / (highest - lowest);

    /// <param name="difference">The difference from the perfect temperature, in degrees.</param>
    StatusIndicator GetStatus(float difference)
    {
        if (difference >= _yellowDelta)
            return StatusIndicator.bad;
        return difference >= _greenDelta ? StatusIndicator.mid : StatusIndicator.good;
    }

    public void UpdateTemp(HeatProgress heat, Scenario scenario, CurrentProgress progress)
    {
        // The perfect temperature and the zones around it only matter for forging the main item.
        bool showsZones = heat.IsUsingPerfectMark;

        // Before the merge, all parts are hot and keep their heat, so there is nothing to show.
        bool showsHeat = progress.Name != Scenario.FusionStage;
        _defaultTempBack.SetActive(showsZones);
        _coolingTempBack.SetActive(!showsZones);
        _tempIndicator.SetActive(showsHeat);
        _perfectTemperatureRect.Object.SetActive(showsZones);
        _middleTemperatureRect.Object.SetActive(showsZones);
        _indicatorsIconVisualParent.SetActive(showsZones);

        var item = scenario.MainItem;
        float degrees = item.MaxHeatDegreeValue * heat.HeatValue;
        var position = _temperatureProgressIndicator.AnchoredPosition;
        position.Y = MathF.Round(GetPosition(degrees, item));
        _temperatureProgressIndicator.AnchoredPosition = position;

        var status = GetStatus(difference: Math.Abs(degrees - item.PerfectHeatDegreeValue));
        _tempProgressIndicatorGoodIcon.SetActive(status == StatusIndicator.good);
        _tempProgressIndicatorMidIcon.SetActive(status == StatusIndicator.mid);
        _tempProgressIndicatorBadIcon.SetActive(status == StatusIndicator.bad);
        _tempProgresIndicatorMidBack.SetActive(showsZones && status == StatusIndicator.mid);
        _tempProgresIndicatorBadBack.SetActive(showsZones && status == StatusIndicator.bad);
    }
}
