namespace Korvo.MiniGame;

using Korvo.Engine;

// Heat, and how it shows.
public sealed partial class DraggedItem
{
    const float BAR_SHADER_HEAT_MUL = 1.3f;

    /// <summary>How much warmer or colder a piece gets in each second.</summary>
    const float FurnaceHeating = 0.1f,
        BucketCooling = 0.5f,
        AirCooling = 0.01f;

    /// <summary>The hottest at which a piece can be put together.</summary>
    const float _maxHeatValueForAssembly = 0.05f;

    /// <summary>The coldest at which a piece can be forged.</summary>
    const float _minHeatValueForForging = 0.2f;

    /// <summary>forge-works.txt sees to it that fused metal can be forged at once.</summary>
    const float MergeHeat = 0.7f;

    /// <summary>
    /// How the piece reacts to heat and strikes. Only what is being made has such numbers of its own.
    /// </summary>
    MiniGameMainItemConfig _tuning = new()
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

    /// <summary>How hot the piece is, from 0 to 1, which is the hottest that it can be.</summary>
    public float Heat { get; private set; }

    public bool IsHeatingReady => Heat >= _minHeatValueForForging;
    public bool IsAssemblyReady => Heat <= _maxHeatValueForAssembly;
    public float PerfectTempMarkValue => PerfectHeatDegreeValue / MaxHeatDegreeValue;
    public float OverheatBorder => PerfectTempMarkValue + HeatRarityChangeDegreeValue / MaxHeatDegreeValue * 0.5f;
    float _minHeatBorderValue => LowestHeatBorderValue / MaxHeatDegreeValue;

    public float MaxHeatDegreeValue => _tuning.MaxHeatDegreeValue;
    public float PerfectHeatDegreeValue => _tuning.PerfectHeatDegreeValue;
    public float LowestHeatBorderValue => _tuning.LowestHeatBorderValue;
    public float HeatRarityChangeDegreeValue => _tuning.HeatRarityChangeDegreeValue;
    public float HeatProgressChangeDegreeValue => _tuning.HeatProgressChangeDegreeValue;
    public float HitPointSuccessHitValue => _tuning.HitPointSuccessHitValue;
    public float PersonalRarityIndex => _tuning.PersonalRarityIndex;
    public float PersonalProgressIndex => _tuning.PersonalProgressIndex;

    void UpdateHeat()
    {
        bool isLanded = State == DraggedItemState.Landed;
        if (isLanded && CurrentPlace == PlaceType.Furnace && IsMetal)
            SetHeat(Heat + FurnaceHeating * Clock.Delta);
        if (Type != DraggedItemType.MainItem)
            return;
        if (isLanded && CurrentPlace == PlaceType.Bucket)
            SetHeat(Heat - BucketCooling * Clock.Delta);
        else if (Heat > _minHeatBorderValue)
            // A frame can last for minutes: he may have closed his laptop.
            SetHeat(Math.Max(Heat - AirCooling * Clock.Delta, _minHeatBorderValue));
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

    /// <summary>An old item loses its shape quickly, and then slowly becomes a bar again.</summary>
    void Melt()
    {
        bool isStillItself = Heat < 0.1f;
        float shape = isStillItself
            ? 1 + (PointlessBorder - 1) * Math.Clamp(Heat * 10, 0, 1)
            : PointlessBorder + (0.7f * PointlessBorder - PointlessBorder) * Math.Clamp((Heat - 0.1f) * 1.1f, 0, 1);
        SetForgingShape(shape, ignoreSetThickness: true, ignoreMinHeat: isStillItself, ignoreBarSetProgress: false);
    }

    public void ShowOverheatFx() => _overheatFxController.ShowOverheatFx();

    public void HideOverheatFx() => _overheatFxController.HideOverheatFx();

    public void SetOverheatFxMesh(bool isBar) => _overheatFxController.SetOverheatFxMesh(isBar);
}
