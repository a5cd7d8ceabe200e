namespace Korvo.MiniGame;

using System.Numerics;
using Korvo.Engine;

// The effect of hits on the item: progress, shape and rarity.
public sealed partial class DraggedItem
{
    /// <summary>From this progress on, the item has its final shape. Before that, it is a bar.</summary>
    const float PointlessBorder = 0.6f;
    const float HitPointTime = 2;
    const float HammerLift = 0.02f;
    const float MergedProgress = 0.05f;

    /// <summary>The points that the player should hit.</summary>
    [Authored]
    public List<Transform> _hitpoints = [];

    [Authored, Optional]
    Transform _hitpointsRoot;
    int _lastPointIndex;
    float _rarityProgress = 1;
    float _mimRarityProgress = 1;
    float _maxRarityProgress = 8;

    /// <summary>The progress of forging, from 0 to 1.</summary>
    public float ForgingProgress { get; private set; }

    public bool IsForgingComplete => ForgingProgress.IsNear(1);
    public float ForgingProgressPointless => GetForgingProgressPointless(ForgingProgress);

    public float GetForgingProgressPointless(float progress) => Math.Clamp(progress / PointlessBorder, 0, 1);

    /// <summary>The rarity that the player has reached so far. The fraction is the progress to the next one.</summary>
    public float RarityProgress => GetRarityProgress();

    public float GetRarityProgress() => Math.Min(Math.Max(_rarityProgress, _mimRarityProgress), _maxRarityProgress);

    public int ResultRarityIndex => (int)RarityProgress;

    /// <summary>Sets the range of the possible rarities.</summary>
    public void SetupMiniGameParameters(MiniGameRequestEntity request)
    {
        if (request.PossibleResult is not [var best, ..] results)
            return;
        _mimRarityProgress = (int)results[^1].ItemRarity;
        _rarityProgress = _mimRarityProgress;
        _maxRarityProgress = (int)best.ItemRarity + 0.99f;
    }

    /// <summary>
    /// Applies a hit to the progress. For a hit on the marked point, the sound is better, and the caller moves the
    /// hammer.
    /// </summary>
    public void AddForgingProgress(bool isOnHitPoint, Vector3 point)
    {
        float distance = MathF.Abs(Heat * MaxHeatDegreeValue - PerfectHeatDegreeValue);
        float gain = Math.Clamp(
            PersonalProgressIndex * Math.Clamp(1 - distance / HeatProgressChangeDegreeValue, 0, 1),
            0,
            1
        );
        ForgingProgress = Math.Clamp(ForgingProgress + gain, 0, 1);
        SetForgingShape(ForgingProgress, ignoreSetThickness: false, ignoreMinHeat: false, ignoreBarSetProgress: true);
        if (isOnHitPoint)
        {
            PlayGoodHitSound();
        }
        else
        {
            Main.Hammer.Hit(TryGetNearestHitPoint(point) + GetHammerUpShift(), IsForgingComplete, 0, false, null);
            Main.AnimateHitItem(this);
            PlayBadHitSound();
        }
        if (Heat > _minHeatBorderValue)
            Heat -= _heatSettings.HitCoolingDegreeValue / MaxHeatDegreeValue;
    }

    /// <summary>
    /// Applies a hit to the rarity. Call <see cref="AddForgingProgress"/> first, because it cools the item.
    /// </summary>
    public void SetRarityProgress(bool isOnHitPoint, out float? increment)
    {
        float worth = isOnHitPoint ? HitPointSuccessHitValue : _heatSettings.HitPointFailHitValue;
        float distance = MathF.Abs(Heat * MaxHeatDegreeValue - PerfectHeatDegreeValue) / HeatRarityChangeDegreeValue;
        increment = PersonalRarityIndex * Math.Clamp(worth - distance, -1, worth);
        _rarityProgress += increment.Value;
    }

    // ---- marked points ----

    Transform GetHitPoint() => _hitpoints.Count == 0 ? Transform : _hitpoints[++_lastPointIndex % _hitpoints.Count];

    /// <summary>Shows the next point to hit, unless one is still visible.</summary>
    public void TryCreateHitPoint(float delay)
    {
        var point = GetHitPoint();
        Main.HitPointsControl.TryShowHitpoint(point, HitPointTime, () => StrikeHitPoint(point), delay);
    }

    public static float RandomHitPointDelay => 0.5f + GameRandom.Source.NextSingle() * 0.5f;

    void StrikeHitPoint(Transform point)
    {
        AddForgingProgress(true, point.Position);
        SetRarityProgress(true, out var increment);
        Action followUp = ForgingProgress < 1 ? ShowResultAndNextPoint : null;
        if (followUp == null)
            ShowResult();
        Main.Hammer.Hit(point.Position + GetHammerUpShift(), IsForgingComplete, increment.Value, false, followUp);
        Main.AnimateHitItem(this);

        void ShowResultAndNextPoint()
        {
            ShowResult();
            TryCreateHitPoint(RandomHitPointDelay);
        }

        void ShowResult()
        {
            Main.HitPointsControl.HideHitpoint();
            Main.HitPointsControl.ShowHitResultIndicator(point.Position, increment);
        }
    }

    public Vector3 TryGetNearestHitPoint(Vector3 point) =>
        _hitpoints.MinBy(hit => Vector3.DistanceSquared(hit.Position, point))?.Position ?? Transform.Position;

    /// <summary>Returns the offset for the hammer, which must stay higher above a thick bar.</summary>
    Vector3 GetHammerUpShift() => Vector3.UnitY * (HammerLift * (1 - ForgingProgressPointless));

    // ---- shape ----

    /// <summary>Shows the item after the merge: hot, and with a little progress.</summary>
    public void ShowForMerge(bool isComplexMerge)
    {
        Object.SetActive(true);
        AddHeat(MergeHeat);
        ForgingProgress = MergedProgress;
        SetForgingShape(MergedProgress, false, false, false);
    }

    void SetForgingShape(float progress, bool ignoreSetThickness, bool ignoreMinHeat, bool ignoreBarSetProgress)
    {
        if (progress < PointlessBorder)
        {
            if (_form != DraggedItemForm.Bar)
                ShowFinalForm(false);
            if (!ignoreBarSetProgress)
            {
                if (_bar)
                    _bar.SetMorphWeight(0, progress / PointlessBorder * 100);
                _thickness = 1 - progress / PointlessBorder;
            }
        }
        else if (Heat > _minHeatValueForForging || ignoreMinHeat)
        {
            ShowFinalFormAndUpdate(progress, 0);
        }
        UpdateTongsPosition(progress);
        UpdateHitpoinsScale(progress);
        if (!ignoreSetThickness)
            Main.Tongs.SetProgress(_thickness);
    }

    void ShowFinalFormAndUpdate(float progress, float delay)
    {
        if (_form == DraggedItemForm.Bar)
        {
            TryCreateHitPoint(delay);
            ShowTongsRoot();
        }
        ShowFinalForm(true);
        SetFinalForm((progress - PointlessBorder) / (1 - PointlessBorder));
    }

    void SetFinalForm(float sharpness)
    {
        if (!_finalForm)
            return;
        _finalForm.SetMorphWeight(0, (1 - sharpness) * 100);
        _finalForm.Material.SetFloat("_MaterialValue", 1 - sharpness);
    }

    /// <param name="weight">The shape of the bar, from 0 for a thick one to 100 for a flat one.</param>
    public void SetBarBlendShapeProgress(float weight)
    {
        if (_bar)
            _bar.SetMorphWeight(0, weight);
        _thickness = 1 - weight * 0.01f;
        Main.Tongs.SetProgress(_thickness);
    }

    void ShowFinalForm(bool show)
    {
        if (_finalForm)
            _finalForm.Object.SetActive(show);
        if (_bar)
            _bar.Object.SetActive(!show);
        var form = show ? DraggedItemForm.FinalForm : DraggedItemForm.Bar;
        if (_form == form)
            return;
        _form = form;
        SetOverheatFxMesh(isBar: !show);
    }

    void UpdateTongsPosition(float progress)
    {
        float part = GetBarProgress(progress);
        if (_tongsRoot)
            MoveAlongBar(_tongsRoot, -0.1f - part * (AssembleProgress > 0 ? 0.3f : 0.56f));
        if (_forgingHandleCollider)
            MoveAlongBar(_forgingHandleCollider.Transform, -0.26f * part - 0.34f);
    }

    static void MoveAlongBar(Transform part, float x) => part.LocalPosition = part.LocalPosition with { X = x };

    /// <summary>Moves the hit points apart while the bar is flattened.</summary>
    void UpdateHitpoinsScale(float progress)
    {
        if (_hitpointsRoot)
            _hitpointsRoot.LocalScale = new(
                progress < 0 ? 0.1f : Math.Min(progress / PointlessBorder, 1) * 0.9f + 0.1f
            );
    }

    static float GetBarProgress(float progress) => Math.Clamp(progress / PointlessBorder, 0, 1);
}
