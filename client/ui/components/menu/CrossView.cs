namespace Korvo.UI;

using Korvo.Core.Signals;
using Korvo.Engine;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// The button in the corner of the screen. In the town, it opens the side menu and turns into a cross, which closes the
/// menu. On other screens, the cross closes the screen.
/// </summary>
/// <remarks>
/// The cross can have an arrow as its icon. Some screens always want one. Others show it while one of their panels is
/// open, and it then closes only the panel.
/// </remarks>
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

    /// <summary>Whether the current screen always wants an arrow.</summary>
    bool _replaceCrossWithArrow;

    /// <summary>Whether the icon is dark: as the current screen wants it, until one of its panels changes it.</summary>
    bool _useDarkCrossIcon;

    /// <summary>Whether the cross is shown, and not the button that opens the menu.</summary>
    bool _isCrossShowed;

    /// <summary>Whether the cross has an arrow as its icon now.</summary>
    bool _lastCrossState;

    bool IsSideMenuOpen => _isHomeNodeOpened && _isCrossShowed;

    /// <summary>Whether the arrow is there for a panel of the screen.</summary>
    bool IsArrowOfPanel => _lastCrossState && !_replaceCrossWithArrow;

    protected override void ShowAnimationStart()
    {
        base.ShowAnimationStart();
        Subscribe<CrossIconUpdate>(OnCrossIconUpdate);
        Subscribe(SHOW_SIDE_MENU, OnMenuOpens); // Not HIDE_SIDE_MENU, because that also closes the panels of screens.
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
            ResetIcon();
    }

    // This window is in front of the side menu, so it receives the press first. The menu then closes itself.
    public override bool HandleBackButton()
    {
        if (IsSideMenuOpen)
            ShowCross(false);
        return base.HandleBackButton();
    }

    /// <summary>Shows the cross if anything but the menu button has opened the menu.</summary>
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
            ResetIcon();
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

    /// <summary>Shows the arrow only if the current screen always wants one.</summary>
    void ResetIcon() => UpdateCorssIcon(_replaceCrossWithArrow, _useDarkCrossIcon);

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
            ResetIcon();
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
