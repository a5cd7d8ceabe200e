namespace Korvo.UI;

using Korvo.Core.Signals;
using Korvo.Engine;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// The button in the corner of the screen. In the city it opens the side menu, and becomes a cross that closes the
/// menu. On other screens it closes the screen.
/// </summary>
public sealed class CrossView : BaseWindow
{
    const string HomeNode = "TownScreenNode";
    const float TurnTime = 0.25f;
    const float QuarterTurn = 90;

    /// <summary>The button that opens the side menu.</summary>
    [Authored("menuButton")]
    Transform _showButtonTransform;

    /// <summary>The cross or arrow that replaces it.</summary>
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

    bool _isHomeNodeOpened;

    /// <summary>Whether the current screen always has an arrow instead of the cross.</summary>
    bool _replaceCrossWithArrow;

    /// <summary>Whether the cross is dark: as the current screen needs it, until one of its panels changes it.</summary>
    bool _useDarkCrossIcon;

    /// <summary>Whether the cross or the arrow is shown now, and not the menu button.</summary>
    bool _isCrossShowed;

    /// <summary>Whether the icon is an arrow now, and not a cross.</summary>
    bool _lastCrossState;

    bool IsSideMenuOpen => _isHomeNodeOpened && _isCrossShowed;

    /// <summary>Whether the screen has changed its cross to an arrow, which closes only a panel.</summary>
    bool IsArrowOfPanel => _lastCrossState && !_replaceCrossWithArrow;

    protected override void ShowAnimationStart()
    {
        base.ShowAnimationStart();
        Subscribe<CrossIconUpdate>(OnCrossIconUpdate);
        Subscribe(SHOW_SIDE_MENU, OnMenuOpens);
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

        // A popup leaves the cross as it is, so nothing changes when the player returns to the screen below. A popup that
        // was opened before any screen has no LastNode.
        bool isBackFromPopup =
            message.PreviousNode is KorvoUIPopupNode popup
            && (popup.LastNode == null || popup.LastNode.Name == node.Name);
        if (isBackFromPopup)
            return;

        bool needsCross = !node.ShowSideBarButton;
        if (needsCross != _isCrossShowed)
            ShowCross(needsCross);
        else if (needsCross)
            UpdateCorssIcon(_replaceCrossWithArrow, _useDarkCrossIcon);
    }

    // This window is in front of the side menu, so it receives the press first. The menu then closes itself.
    public override bool HandleBackButton()
    {
        if (IsSideMenuOpen)
            ShowCross(false);
        return base.HandleBackButton();
    }

    /// <summary>Shows the cross if something other than this button has opened the menu.</summary>
    void OnMenuOpens()
    {
        if (!_isCrossShowed)
            ShowCross(true);
    }

    /// <summary>Called by the menu button, which also sends the message that opens the menu.</summary>
    public void OnShowCrossClick() => ShowCross(true);

    public void OnHideCrossClick()
    {
        if (IsArrowOfPanel)
        {
            UpdateCorssIcon(replaceCrossWithArrow: false, _useDarkCrossIcon);
            Raise(HIDE_SIDE_MENU); // Panels close with the same message as the side menu.
            return;
        }

        ShowCross(false); // The next screen shows it again if it needs it.
        if (_isHomeNodeOpened)
            Raise(HIDE_SIDE_MENU);
        else
            _closeButtonHelper.OnCloseClick();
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
        _hideButtonTransform.Object.SetActive(true); // The template disables it at first.
        if (isShowing)
            UpdateCorssIcon(_replaceCrossWithArrow, _useDarkCrossIcon);
        _buttonAnimation = new Sequence().Unscaled().OnEnd(() => _buttonAnimation = null);
        AnimateButton(_showButtonTransform, !isShowing, QuarterTurn);
        AnimateButton(_hideButtonTransform, isShowing, -QuarterTurn);
    }

    /// <summary>Rotates a button: into its upright position while it grows, and out of it while it shrinks.</summary>
    void AnimateButton(Transform button, bool isAppearing, float hiddenAngle)
    {
        button.LocalEuler = new(0, 0, isAppearing ? hiddenAngle : 0);
        _buttonAnimation
            .Insert(0, button.ScaleTo(isAppearing ? 1 : 0, TurnTime, Ease.InSine))
            .Insert(0, button.RotateTo(new(0, 0, isAppearing ? 0 : hiddenAngle), TurnTime, Ease.InSine));
    }
}
