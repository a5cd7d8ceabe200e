namespace Korvo.UI;

using Korvo.Engine;

/// <summary>
/// Base class of popups that can have a list. They stay transparent until the list is complete, so that the player does
/// not see it being filled.
/// </summary>
public class BasePopupView : BaseWindow
{
    const float FadeTime = 0.15f;

    /// <summary>Seconds until the popup appears even if the list is not complete.</summary>
    const float MaxListWait = 2;

    /// <summary>
    /// The part that stays transparent. It cannot be the window's content, whose transparency depends on the images
    /// that are loading.
    /// </summary>
    [Authored("popup"), Optional]
    CanvasGroup _popupCanvasGroup;

    [Authored("list"), Optional]
    protected AbstractPrefabSpawnerDataView _prefabsDataView;

    [Authored("layout"), Optional]
    LayoutChangeTracker _layoutChangeTracker;

    /// <summary>Whether the popup is still transparent, because its list is not complete.</summary>
    bool _isNeedAnimateAlpha;

    protected override void Created()
    {
        base.Created();
        if (!_prefabsDataView)
            return;
        _prefabsDataView.OnObjectAdded += _prefabsDataView_OnObjectAdded;
        _prefabsDataView.OnCompleteUpdate += _prefabsDataView_OnCompleteUpdate;
    }

    protected override void Destroyed()
    {
        base.Destroyed();
        _prefabsDataView?.OnObjectAdded -= _prefabsDataView_OnObjectAdded;
        _prefabsDataView?.OnCompleteUpdate -= _prefabsDataView_OnCompleteUpdate;
    }

    public override void PrepareShow()
    {
        base.PrepareShow();
        if (_popupCanvasGroup && _viewState != ViewState.Visible)
            _popupCanvasGroup.Alpha = 0;
    }

    protected override void ShowAnimationStart()
    {
        base.ShowAnimationStart();
        if (!_popupCanvasGroup)
            return;
        _isNeedAnimateAlpha = _prefabsDataView && !_prefabsDataView.IsAllLoaded;
        _popupCanvasGroup.Alpha = _isNeedAnimateAlpha ? 0 : 1;
        if (_isNeedAnimateAlpha)
            DisposeWhenHidden(Clock.After(MaxListWait, FadeIn, this, unscaled: true));
    }

    /// <summary>Called when the list is complete.</summary>
    protected virtual void _prefabsDataView_OnCompleteUpdate() => FadeIn();

    void FadeIn()
    {
        if (!_isNeedAnimateAlpha)
            return;
        _isNeedAnimateAlpha = false;
        _popupCanvasGroup.FadeTo(1, FadeTime).Unscaled();
    }

    /// <summary>Called when an element of the list has been created.</summary>
    protected virtual void _prefabsDataView_OnObjectAdded(int index, SceneObject added)
    {
        if (_layoutChangeTracker)
            _layoutChangeTracker.InsertFirst(added.Rect); // Its layout must be rebuilt before that of the list.
    }
}
