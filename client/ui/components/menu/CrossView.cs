namespace Korvo.UI;

using Korvo.Core.Signals;
using Korvo.Engine;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// The button in the corner. In the town it opens the menu and turns into the cross that closes it; elsewhere it leaves
/// the screen.
/// </summary>
public sealed class CrossView : BaseWindow
{
    const string HomeNode = "TownScreenNode";
    const float TurnTime = 0.25f;
    const float QuarterTurn = 90;

    [Authored("menuButton")]
    Transform _showButtonTransform;

    [Authored("crossButton")]
    Transform _hideButtonTransform;

    [Authored("leaves")]
    CloseButtonHelper _closeButtonHelper;

    [Authored("cross")]
    SceneObject _crossIconObject;

    [Authored("light")]
    SceneObject _lightCrossIconObject;

    [Authored("dark")]
    SceneObject _darkCrossIconObject;

    [Authored("arrow")]
    SceneObject _arrowIconObject;
    Sequence _buttonAnimation;
    Sequence _crossSwitchAnimation;
    bool _isCrossShowed;
    bool _isHomeNodeOpened;
    bool _replaceCrossWithArrow;
    bool _useDarkCrossIcon;

    /// <summary>The icon is the arrow at present.</summary>
    bool _lastCrossState;

    protected override void ShowAnimationStart()
    {
        base.ShowAnimationStart();
        Listen<CrossIconUpdate>(OnCrossIconUpdate);
        Listen(SHOW_SIDE_MENU, OnMenuOpens);
    }

    protected override void Destroyed()
    {
        _buttonAnimation?.Kill();
        _crossSwitchAnimation?.Kill();
        base.Destroyed();
    }

    protected override void OnEnterNodeMessageReceive(EnterNodeMessage message)
    {
        base.OnEnterNodeMessageReceive(message);
        if (!message.IsScreenNode)
            return;
        var node = message.Node;
        _isHomeNodeOpened = node.Name == HomeNode;
        _replaceCrossWithArrow = node.ReplaceCrossWithArrow;
        _useDarkCrossIcon = node.UseDarkCrossIcon;

        bool isBackFromPopup =
            message.PreviousNode is KorvoUIPopupNode popup
            && (popup.LastNode == null || popup.LastNode.Name == node.Name);
        if (isBackFromPopup)
            return;
        if (node.ShowSideBarButton)
        {
            if (_isCrossShowed)
                ShowCross(false);
        }
        else if (_isCrossShowed)
        {
            UpdateCorssIcon(_replaceCrossWithArrow, _useDarkCrossIcon);
        }
        else
        {
            ShowCross(true);
        }
    }

    public override bool HandleBackButton()
    {
        if (_isHomeNodeOpened && _isCrossShowed)
            ShowCross(false);
        return base.HandleBackButton();
    }

    /// <summary>Turns into the cross when something else than this button has opened the menu.</summary>
    void OnMenuOpens()
    {
        if (!_isCrossShowed)
            OnShowCrossClick();
    }

    public void OnShowCrossClick() => ShowCross(true);

    /// <summary>An arrow that a screen has asked for only closes the panel that this screen has opened.</summary>
    public void OnHideCrossClick()
    {
        if (_lastCrossState && !_replaceCrossWithArrow)
        {
            UpdateCorssIcon(false, _useDarkCrossIcon);
        }
        else
        {
            ShowCross(false);
            if (!_isHomeNodeOpened)
            {
                _closeButtonHelper.OnCloseClick();
                return;
            }
        }
        Raise(HIDE_SIDE_MENU);
    }

    void OnCrossIconUpdate(CrossIconUpdate signal) =>
        UpdateCorssIcon(signal.IsNeedShowArrow, signal.IsNeedUseDarkCross);

    void UpdateCorssIcon(bool replaceCrossWithArrow, bool isNeedUseDarkCross)
    {
        _crossSwitchAnimation?.Kill();
        _lastCrossState = replaceCrossWithArrow;
        _useDarkCrossIcon = isNeedUseDarkCross;
        _lightCrossIconObject.SetActive(!isNeedUseDarkCross);
        _darkCrossIconObject.SetActive(isNeedUseDarkCross);
        _crossSwitchAnimation = new Sequence()
            .Unscaled()
            .OnEnd(() => _crossSwitchAnimation = null)
            .Insert(0, _crossIconObject.Transform.ScaleTo(replaceCrossWithArrow ? 0 : 1, TurnTime, Ease.InSine))
            .Insert(0, _arrowIconObject.Transform.ScaleTo(replaceCrossWithArrow ? 1 : 0, TurnTime, Ease.InSine));
    }

    void ShowCross(bool isShowing)
    {
        _buttonAnimation?.Kill();
        _isCrossShowed = isShowing;
        _hideButtonTransform.Object.SetActive(true);
        if (isShowing)
            UpdateCorssIcon(_replaceCrossWithArrow, _useDarkCrossIcon);
        _buttonAnimation = new Sequence().Unscaled().OnEnd(() => _buttonAnimation = null);
        Turn(_showButtonTransform, !isShowing, QuarterTurn);
        Turn(_hideButtonTransform, isShowing, -QuarterTurn);
    }

    /// <summary>A button grows while it turns upright, and shrinks while it turns away.</summary>
    void Turn(Transform button, bool isComing, float away)
    {
        button.LocalEuler = new(0, 0, isComing ? away : 0);
        _buttonAnimation
            .Insert(0, button.ScaleTo(isComing ? 1 : 0, TurnTime, Ease.InSine))
            .Insert(0, button.TurnTo(new(0, 0, isComing ? 0 : away), TurnTime, Ease.InSine));
    }
}
