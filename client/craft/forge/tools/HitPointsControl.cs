namespace Korvo.MiniGame;

using System.Numerics;
using Korvo.Core;
using Korvo.Engine;
using Korvo.UI;
using Korvo.UI.LocalizationCompoponents;

/// <summary>The colour and image for the result of a hit.</summary>
public sealed class HitIndicator
{
    /// <summary>
    /// The lowest rarity gain for this result. <see cref="HitPointsControl.InitPercentageSpot"/> sets it for the better
    /// results.
    /// </summary>
    [Authored("from")]
    public float HitValue;

    [Authored("color")]
    public Color HitColor = Color.White;

    [Authored("picture")]
    public ContentReference ImageAsset;
}

/// <summary>Shows the point that the player should hit, and the result of each hit.</summary>
public sealed class HitPointsControl : Component
{
    [Authored("canvas")]
    RectTransform _canvasTransform;

    [Authored("mark")]
    RectTransform _hitObj;

    [Authored("result")]
    RectTransform _hitIndicatorObj;

    [Authored("resultText")]
    UniversalTextComponent _hitText;

    [Authored("resultGroup")]
    CanvasGroup _hitIndicatorCanvasGroup;

    [Authored("offset")]
    Vector2 _hitIndicatorObjOffset;

    [Authored("rise")]
    Vector2 _hitIndicatorObjMoveOffset;

    /// <summary>The three results, from the worst to the best.</summary>
    [Authored("indicators")]
    public List<HitIndicator> HitIndicators = [];

    [Authored("resultPicture")]
    ImageComponent _hitImageComponent;

    /// <summary>In seconds.</summary>
    [Authored]
    public float AnimationTime = 0.2f,
        HoldTime = 0.2f;
    Sequence _sequence;
    Sequence _indicatorSequence;
    Action _onClick;

    static Camera Camera => MiniGameMain.Instance.Camera;

    // ---- the marked point ----

    /// <param name="duration">The seconds until the mark has faded out.</param>
    /// <param name="onHit">Called for each tap on the mark, until it is hidden.</param>
    public void TryShowHitpoint(Transform hitPoint, float duration, Action onHit, float startDelay)
    {
        if (_sequence != null)
            return;

        _onClick = onHit;
        var image = _hitObj.Object.GetComponent<Graphic>();
        image.Color = Color.White;
        _sequence = new Sequence()
            .OwnedBy(this)
            .InsertCallback(startDelay, ShowMark)
            .Insert(startDelay, image.FadeTo(0, duration, Ease.Linear))
            .OnComplete(HideHitpoint);

        void ShowMark()
        {
            if (!hitPoint)
                return;
            _hitObj.AnchoredPosition = ToCanvas(hitPoint.Position);
            _hitObj.Object.SetActive(true);
        }
    }

    public void HideHitpoint()
    {
        _hitObj.Object.SetActive(false);
        _sequence?.Kill();
        _sequence = null;
        _onClick = null;
    }

    public void Reset() => HideHitpoint();

    public void OnClick() => _onClick?.Invoke();

    Vector2 ToCanvas(Vector3 world)
    {
        var pixel = Camera.WorldToScreen(world).AsVector2();
        return _canvasTransform.ToLocal(UiSpace.ToWorld(pixel)).AsVector2();
    }

    // ---- result of a hit ----

    /// <param name="increment">The rarity that the hit has added. Null shows nothing, but no hit causes it.</param>
    public void ShowHitResultIndicator(Vector3 point, float? increment)
    {
        if (increment == null)
            return;
        ShowResult(increment.Value);

        var start = ToCanvas(point) + _hitIndicatorObjOffset;
        _indicatorSequence?.Kill();
        _hitIndicatorObj.AnchoredPosition = start;
        _hitIndicatorCanvasGroup.Alpha = 1;
        _hitIndicatorObj.Object.SetActive(true);
        _indicatorSequence = new Sequence()
            .OwnedBy(this)
            .Insert(0, _hitIndicatorObj.SlideTo(start + _hitIndicatorObjMoveOffset, AnimationTime))
            .Insert(HoldTime, _hitIndicatorCanvasGroup.FadeTo(0, AnimationTime));
    }

    void ShowResult(float earned)
    {
        if (!_hitText)
            return;

        var result = HitIndicators.FindLast(grade => grade.HitValue <= earned) ?? HitIndicators[0];
        _hitText.SetColor(result.HitColor);
        _hitText.SetText("format.percent".Translate((earned * 100).ToString("0.##", Localization.Culture)));

        // Goes through the worse pictures first, because a picture only fades in if it changes. So the picture of a
        // good hit also fades in after an equal one.
        foreach (var grade in HitIndicators.Where(grade => grade.HitValue <= earned))
            _hitImageComponent.SetOutput(grade.ImageAsset);
    }

    /// <summary>
    /// Sets the limits for the better results. They are the gains at the edges of the green and the yellow temperature
    /// zone.
    /// </summary>
    /// <param name="green">How far the green zone extends from the perfect temperature, in degrees.</param>
    /// <param name="yellow">The same for the yellow zone.</param>
    public void InitPercentageSpot(Scenario scenario, float green, float yellow)
    {
        HitIndicators[1].HitValue = ImitateRarityProgress(scenario, scenario.MainItem.PerfectHeatDegreeValue - yellow);
        HitIndicators[2].HitValue = ImitateRarityProgress(scenario, scenario.MainItem.PerfectHeatDegreeValue - green);
    }

    /// <summary>Returns the rarity that a hit on the marked point adds at this temperature.</summary>
    public float ImitateRarityProgress(Scenario scenario, float degrees)
    {
        var item = scenario.MainItem;
        return item.GetRarityGain(item.HitPointSuccessHitValue, degrees);
    }
}
