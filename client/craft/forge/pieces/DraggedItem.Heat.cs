namespace Korvo.MiniGame;

using Korvo.Engine;

// The heat of the item, and how it is shown.
public sealed partial class DraggedItem
{
    const float BAR_SHADER_HEAT_MUL = 1.3f;

    /// <summary>The change of the heat per second.</summary>
    const float FurnaceHeating = 0.1f,
        BucketCooling = 0.5f,
        AirCooling = 0.01f;

    /// <summary>The highest heat at which an item can be assembled.</summary>
    const float _maxHeatValueForAssembly = 0.05f;

    /// <summary>The lowest heat at which an item can be forged.</summary>
    const float _minHeatValueForForging = 0.2f;

    /// <summary>The heat after a merge. The values in forge-works.txt must allow forging at this heat.</summary>
    const float MergeHeat = 0.7f;

    /// <summary>
    /// The settings for heat and hits. The item that is being made gets other settings; all other items use these
    /// zeros.
    /// </summary>
    MiniGameMainItemConfig _heatSettings = new()
    {
        HitCoolingDegreeValue = 0,
        MaxHeatDegreeValue = 0,
        PerfectHeatDegreeValue = 0,
        LowestHeatBorderValue = 0,
        HeatRarityChangeDegreeValue = 0,
        HeatProgressChangeDegreeValue = 0,
        HitPointSuccessHitValue = 0,
        HitPointFailHitValue = 0,
        PersonalProgressIndex = 0,
        PersonalRarityIndex = 0,
        AssembleStepRarityAdd = 0,
    };

    /// <summary>The heat of the item, from 0 to 1, which is its highest temperature.</summary>
    public float Heat { get; private set; }

    public bool IsHeatingReady => Heat >= _minHeatValueForForging;
    public bool IsAssemblyReady => Heat <= _maxHeatValueForAssembly;
    public float PerfectTempMarkValue => PerfectHeatDegreeValue / MaxHeatDegreeValue;
    public float OverheatBorder => PerfectTempMarkValue + HeatRarityChangeDegreeValue / MaxHeatDegreeValue * 0.5f;
    float _minHeatBorderValue => LowestHeatBorderValue / MaxHeatDegreeValue;

    public float MaxHeatDegreeValue => _heatSettings.MaxHeatDegreeValue;
    public float PerfectHeatDegreeValue => _heatSettings.PerfectHeatDegreeValue;
    public float LowestHeatBorderValue => _heatSettings.LowestHeatBorderValue;
    public float HeatRarityChangeDegreeValue => _heatSettings.HeatRarityChangeDegreeValue;
    public float HeatProgressChangeDegreeValue => _heatSettings.HeatProgressChangeDegreeValue;
    public float HitPointSuccessHitValue => _heatSettings.HitPointSuccessHitValue;
    public float PersonalRarityIndex => _heatSettings.PersonalRarityIndex;
    public float PersonalProgressIndex => _heatSettings.PersonalProgressIndex;

    void UpdateHeat()
    {
        bool isLanded = State == DraggedItemState.Landed;
        if (isLanded && CurrentPlace == PlaceType.Furnace && IsMetal)
            SetHeat(Heat + FurnaceHeating * Clock.Delta);

        // All other items keep their heat.
        if (Type != DraggedItemType.MainItem)
            return;

        if (isLanded && CurrentPlace == PlaceType.Bucket)
        {
            SetHeat(Heat - BucketCooling * Clock.Delta);
        }
        else if (Heat > _minHeatBorderValue)
        {
            // Limits the cooling, because a frame can last for minutes, for example after the player has closed a
            // laptop.
            SetHeat(Math.Max(Heat - AirCooling * Clock.Delta, _minHeatBorderValue));
        }
    }

    public void AddHeat(float heat)
    {
        if (IsMetal)
            SetHeat(Heat + heat);
    }

    void SetHeat(float value)
    {
        Heat = Math.Clamp(value, 0, 1);
        if (_bar)
            _bar.Material.SetFloat("_HotValue", value * BAR_SHADER_HEAT_MUL);
        if (_finalForm)
            _finalForm.Material.SetFloat("_HotValue", value);

        if (Type == DraggedItemType.SwordIngredient)
            Melt();

        if (Heat > OverheatBorder)
            ShowOverheatFx();
        else
            HideOverheatFx();
    }

    /// <summary>Shows how an old item melts: it quickly loses its shape, and then slowly becomes a bar.</summary>
    void Melt()
    {
        bool hasFinalForm = Heat < 0.1f;
        float shape;
        if (hasFinalForm)
        {
            float melted = Math.Clamp(Heat * 10, 0, 1);
            shape = 1 + (PointlessBorder - 1) * melted;
        }
        else
        {
            float melted = Math.Clamp((Heat - 0.1f) * 1.1f, 0, 1);
            shape = PointlessBorder + (0.7f * PointlessBorder - PointlessBorder) * melted;
        }

        SetForgingShape(shape, ignoreSetThickness: true, ignoreMinHeat: hasFinalForm);
    }

    public void ShowOverheatFx() => _overheatFxController.ShowOverheatFx();

    public void HideOverheatFx() => _overheatFxController.HideOverheatFx();

    public void SetOverheatFxMesh(bool isBar) => _overheatFxController.SetOverheatFxMesh(isBar);
}
