namespace Korvo.UI;

using System.Numerics;
using Korvo.Core.Content;
using Korvo.Engine;
using Korvo.Extensions;
using Korvo.Logging;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// Shows a tooltip beside a control, and keeps it inside the window. The tooltip exists already, or is created from a
/// template.
/// </summary>
public sealed class TooltipSpawner : Component, IAssetBundleSoure
{
    /// <summary>The parent of the tooltip; by default this object.</summary>
    [Unused, Optional]
    Transform parent;

    [Authored("tooltip"), Optional]
    ContentReference tooltipTemplate;

    /// <summary>The existing tooltip. If neither this nor a template is set, it is the one below this object.</summary>
    [Authored("preloaded")]
    SceneObject _preloadedTooltip;
    Vector2 _anchor = new(0.5f, 1);
    Vector2 _pivot = new(0.5f, 0);

    [Authored]
    Vector2 offset = new(0, 24);

    /// <summary>
    /// If true, a tooltip that does not fit moves to the other side of the control. Otherwise it is only shifted into
    /// the window.
    /// </summary>
    [Authored]
    bool _enableMirrorX,
        _enableMirrorY;

    /// <summary>If true, the anchor moves to the other side of the control together with the tooltip.</summary>
    [Authored]
    bool _considerTargetSizeX,
        _considerTargetSizeY;

    [Authored]
    bool _updateWhenPositionChanged;

    [Authored]
    bool _hideWhenPositionChanged;

    /// <summary>If true, the pointer is mirrored when the tooltip moves up or down, instead of to the side.</summary>
    [Unused]
    bool _pointerYMirroring;

    [Unused]
    public Action OnTooltipStartHide;
    public Action OnTooltipEndHide;
    bool isTooltipExist;
    ResourceTask<SceneObject> _currentTooltip;
    TooltipWidget _tooltipWidget;
    UIMessenger _uiMessenger;
    TransformsController _transformsController;

    [Inject]
    void Construct(UIMessenger uiMessenger, TransformsController transformsController)
    {
        _uiMessenger = uiMessenger;
        _transformsController = transformsController;
    }

    /// <summary>True from the request to show the tooltip until it has faded out.</summary>
    public bool IsOpen => _preloadedTooltip ? _preloadedTooltip.ActiveSelf : isTooltipExist;

    [Unused]
    public List<ContentReference> GetAssetReferences() => [tooltipTemplate];

    Transform Container => parent ? parent : Transform;

    protected override void Created()
    {
        if (tooltipTemplate == null)
            _preloadedTooltip ??= Object.GetComponentInChildren<TooltipWidget>()?.Object;
        if (_preloadedTooltip)
            InitWidget(_preloadedTooltip);
    }

    protected override void OnEnabled() => _uiMessenger.Subscribe(TRY_HIDE_TOOLTIP, TryHideTooltip);

    protected override void OnDisabled() => _uiMessenger.Unsubscribe(TRY_HIDE_TOOLTIP, TryHideTooltip);

    protected override void Destroyed() => _currentTooltip?.Release();

    public void ShowTooltip()
    {
        if (_preloadedTooltip)
        {
            _tooltipWidget.FinishHide(); // The end of a running fade-out would disable the tooltip.
            _preloadedTooltip.SetActive(true);
            _preloadedTooltip.Transform.SetParent(Container, false);
            _tooltipWidget.TryShow();
        }
        else if (!isTooltipExist)
        {
            isTooltipExist = true;
            _currentTooltip = ResourceManager.Instance.Instantiate(tooltipTemplate, new(Container)).AddToSelf();
            _currentTooltip.OnLoadComplete += OnTooltipLoaded;
        }
    }

    /// <summary>Hides the tooltip, unless it is still loading, or is just fading in or out.</summary>
    public void HideTooltip() => _tooltipWidget.OrNull()?.TryHide();

    public void TryHideTooltip(UIMessage message) => HideTooltip();

    void OnTooltipLoaded(ResourceTask<SceneObject> task)
    {
        if (!IsAlive)
            return;
        if (task.Handle.Result is { IsAlive: true } instance)
        {
            InitWidget(instance); // A new tooltip shows itself.
        }
        else
        {
            VantorLog.LogError(LogCategory.UI, $"The tooltip \"{tooltipTemplate}\" could not be created.");
            isTooltipExist = false;
        }
    }

    void InitWidget(SceneObject tooltip)
    {
        _tooltipWidget = tooltip.GetComponent<TooltipWidget>();
        _tooltipWidget.OnHideStarted += () => OnTooltipStartHide?.Invoke();
        _tooltipWidget.OnHideCompleted += OnHideCompleted;
        _tooltipWidget.OnSizeCorrected += _ => CorrectPosition();
        _tooltipWidget.UpdateWhenPositionChanged = _updateWhenPositionChanged;
        _tooltipWidget.HideWhenPositionChanged = _hideWhenPositionChanged;
    }

    void OnHideCompleted()
    {
        OnTooltipEndHide?.Invoke();
        _preloadedTooltip.OrNull()?.SetActive(false);
        isTooltipExist = false;
        _currentTooltip?.Release();
        _currentTooltip = null;
    }

    public void CorrectPosition()
    {
        if (!_tooltipWidget)
            return;
        var rect = _tooltipWidget.Object.Rect;
        rect.AnchorMin = _anchor;
        rect.AnchorMax = _anchor;
        rect.Pivot = _pivot;
        rect.AnchoredPosition = offset;
        if (Object.GetComponentInParent<BaseWindow>() is { } window)
            MoveIntoWindow(rect, window);

        if (_tooltipWidget.IsNeedVerticaPointerCorrection)
            KeepPointerAtControl(rect);
        _tooltipWidget.PointAt(Container as RectTransform);
    }

    void MoveIntoWindow(RectTransform tooltip, BaseWindow window)
    {
        var place = _transformsController.GetTransformCorrection(
            new()
            {
                ParentView = window,
                TargetTransform = tooltip,
                Offset = offset,
                EnableMirrorX = _enableMirrorX,
                EnableMirrorY = _enableMirrorY,
                ConsiderTargetSizeX = _considerTargetSizeX,
                ConsiderTargetSizeY = _considerTargetSizeY,
            }
        );
        tooltip.AnchoredPosition = place.AnchoredPosition;
        _tooltipWidget.IsMirrored = _pointerYMirroring ? place.IsMirroredY : place.IsMirrored;
    }

    /// <summary>Keeps the pointer at the height of the control if the tooltip was moved up or down.</summary>
    void KeepPointerAtControl(RectTransform tooltip)
    {
        var pointer = _tooltipWidget.PointerMain;
        float y = Math.Max(_tooltipWidget.LowestVerticalCorrectionPoint, -tooltip.AnchoredPosition.Y);
        pointer.AnchoredPosition = pointer.AnchoredPosition with { Y = y };
    }
}
