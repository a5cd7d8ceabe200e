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

    /// <summary>How flat the bar is, from 0 to 1. After that, the item has its final shape.</summary>
    public float ForgingProgressPointless => GetForgingProgressPointless(ForgingProgress);

    public float GetForgingProgressPointless(float progress) => Math.Clamp(progress / PointlessBorder, 0, 1);

    /// <summary>The rarity that the player has reached so far. The fraction is the progress to the next one.</summary>
    public float RarityProgress => GetRarityProgress();

    public float GetRarityProgress() => Math.Min(Math.Max(_rarityProgress, _mimRarityProgress), _maxRarityProgress);

    public int ResultRarityIndex => (int)RarityProgress;

    /// <summary>Sets the range of the possible rarities.</summary>
    public void SetupMiniGameParameters(MiniGameRequestEntity request)
    {
        var results = request.PossibleResult;
        if (results.Count == 0)
            return;

        // Sorted from the best to the worst.
        var best = results[0];
        var worst = results[^1];
        _mimRarityProgress = (int)worst.ItemRarity;
        _rarityProgress = _mimRarityProgress;
        // The fraction lets the progress go on within the best rarity.
        _maxRarityProgress = (int)best.ItemRarity + 0.99f;
    }

    /// <summary>
    /// Applies a hit to the progress. Whether it is on the marked point only matters for the rarity. Also moves the
    /// hammer for a hit beside the point. For a hit on it, the caller moves the hammer later, when the added rarity is
    /// known.
    /// </summary>
    public void AddForgingProgress(bool isOnHitPoint, Vector3 point)
    {
        float degreesOff = MathF.Abs(Heat * MaxHeatDegreeValue - PerfectHeatDegreeValue);
        float effect = Math.Clamp(1 - degreesOff / HeatProgressChangeDegreeValue, 0, 1);
        float gain = Math.Clamp(PersonalProgressIndex * effect, 0, 1);
        ForgingProgress = Math.Clamp(ForgingProgress + gain, 0, 1);
        SetForgingShape(ForgingProgress, ignoreBarSetProgress: true); // the animation of the hit flattens the bar

        if (isOnHitPoint)
        {
            PlayGoodHitSound();
        }
        else
        {
            var nearestHitPoint = TryGetNearestHitPoint(point);
            Main.Hammer.Hit(
                nearestHitPoint + GetHammerUpShift(),
                isLast: IsForgingComplete,
                rarityIncrement: 0, // always shows the effect of a bad hit
                hideFx: false,
                callback: null
            );
            Main.AnimateHitItem(this);
            PlayBadHitSound();
        }

        if (Heat > _minHeatBorderValue)
            Heat -= _heatSettings.HitCoolingDegreeValue / MaxHeatDegreeValue;
    }

    /// <summary>
    /// Applies a hit to the rarity. Call <see cref="AddForgingProgress"/> first, because it cools the item.
    /// </summary>
    /// <param name="increment">The added rarity. Never null.</param>
    public void SetRarityProgress(bool isOnHitPoint, out float? increment)
    {
        float hitValue = isOnHitPoint ? HitPointSuccessHitValue : _heatSettings.HitPointFailHitValue;
        float gain = GetRarityGain(hitValue, degrees: Heat * MaxHeatDegreeValue);
        _rarityProgress += gain;
        increment = gain;
    }

    /// <summary>
    /// Returns the rarity that a hit adds at this temperature. Far from the perfect temperature, it is negative.
    /// </summary>
    /// <param name="hitValue">The value of the hit at the perfect temperature.</param>
    public float GetRarityGain(float hitValue, float degrees)
    {
        float loss = MathF.Abs(degrees - PerfectHeatDegreeValue) / HeatRarityChangeDegreeValue;
        return PersonalRarityIndex * Math.Clamp(hitValue - loss, -1, hitValue);
    }

    // ---- marked points ----

    /// <summary>Returns the next point at each call.</summary>
    Transform GetHitPoint()
    {
        if (_hitpoints.Count == 0)
            return Transform;
        _lastPointIndex++;
        return _hitpoints[_lastPointIndex % _hitpoints.Count];
    }

    /// <summary>Shows the next point to hit, unless one is still visible.</summary>
    public void TryCreateHitPoint(float delay)
    {
        var point = GetHitPoint();
        Main.HitPointsControl.TryShowHitpoint(point, HitPointTime, () => StrikeHitPoint(point), delay);
    }

    public static float RandomHitPointDelay => 0.5f + GameRandom.Source.NextSingle() * 0.5f;

    void StrikeHitPoint(Transform point)
    {
        AddForgingProgress(isOnHitPoint: true, point.Position);
        SetRarityProgress(isOnHitPoint: true, out var increment);

        // After the last hit, the result is shown at once. Otherwise, it is shown when the hammer lands.
        bool needsMoreHits = ForgingProgress < 1;
        if (!needsMoreHits)
            ShowResult();
        Main.Hammer.Hit(
            point.Position + GetHammerUpShift(),
            isLast: IsForgingComplete,
            increment.Value,
            hideFx: false,
            callback: needsMoreHits ? ShowResultAndNextPoint : null
        );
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
    /// <param name="isComplexMerge">Not used, because the merged item always looks the same.</param>
    public void ShowForMerge(bool isComplexMerge)
    {
        Object.SetActive(true);
        AddHeat(MergeHeat);
        ForgingProgress = MergedProgress;
        SetForgingShape(MergedProgress);
    }

    /// <param name="ignoreSetThickness">If true, the tongs keep their opening.</param>
    /// <param name="ignoreMinHeat">If true, even cold metal takes its final form.</param>
    /// <param name="ignoreBarSetProgress">
    /// If true, the bar keeps its thickness, because the animation of the hits flattens it.
    /// </param>
    void SetForgingShape(
        float progress,
        bool ignoreSetThickness = false,
        bool ignoreMinHeat = false,
        bool ignoreBarSetProgress = false
    )
    {
        if (progress < PointlessBorder)
        {
            if (_form != DraggedItemForm.Bar)
                ShowFinalForm(show: false);
            if (!ignoreBarSetProgress)
            {
                float flatness = progress / PointlessBorder;
                if (_bar)
                    _bar.SetMorphWeight(0, flatness * 100);
                _thickness = 1 - flatness;
            }
        }
        else if (Heat > _minHeatValueForForging || ignoreMinHeat)
        {
            ShowFinalFormAndUpdate(progress, delay: 0);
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

        ShowFinalForm(show: true);
        float sharpness = (progress - PointlessBorder) / (1 - PointlessBorder);
        SetFinalForm(sharpness);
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
        float flatness = GetBarProgress(progress);
        if (_tongsRoot)
        {
            // The attached parts cover the end of the metal, so the tongs hold it further inwards.
            float maxShift = AssembleProgress > 0 ? 0.3f : 0.56f;
            MoveAlongBar(_tongsRoot, -0.1f - flatness * maxShift);
        }
        if (_forgingHandleCollider)
            MoveAlongBar(_forgingHandleCollider.Transform, -0.26f * flatness - 0.34f);
    }

    static void MoveAlongBar(Transform part, float x) => part.LocalPosition = part.LocalPosition with { X = x };

    /// <summary>Moves the hit points apart while the bar is flattened.</summary>
    void UpdateHitpoinsScale(float progress)
    {
        if (_hitpointsRoot)
            _hitpointsRoot.LocalScale = new(GetBarProgress(progress) * 0.9f + 0.1f);
    }

    static float GetBarProgress(float progress) => Math.Clamp(progress / PointlessBorder, 0, 1);
}
