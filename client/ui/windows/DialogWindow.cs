namespace Korvo.UI;

using System.Globalization;
using System.Numerics;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Extensions;
using Korvo.Game.Shop;
using Korvo.Logging;
using Korvo.UI.LocalizationCompoponents;

/// <summary>
/// The only message box of the game, for errors, questions and warnings. A new message replaces the current one. Some
/// methods return an <see cref="IDisposable"/>, with which the caller can remove its own message, and no other.
/// </summary>
public sealed class DialogWindow : BaseWindow, IHasSubject
{
    const string DIALOG_WINDOW_PATH = "DialogWindow";
    const float OpenTime = 0.22f;
    const float ScaleAtStart = 0.8f;

    /// <summary>The distance from the upper edge of the window to a message about missing resources.</summary>
    const float TopMargin = 60;

    /// <summary>Determines which buttons and which image are shown.</summary>
    public enum DialogType
    {
        Error = 0,
        Dialog = 1,
        Message = 2,
        Cancel = 3,
        DialogYesNo = 4,
        WithoutButtons = 5,
        Purchasing = 6,
        NotEnoughBankResources = 7,
        HardGameUpdate = 8,
        SoftGameUpdate = 9,
        Reroll = 10,
        PremiumPurchaseWarning = 11,
        ExitMiniGame = 12,
    }

    /// <summary>An object that is only shown for one type of message: its buttons, or the image beside the text.</summary>
    public sealed class ButtonSettings
    {
        [Authored]
        public DialogType Type;

        [Authored("buttons")]
        public Transform ButtonsTransform;
    }

    /// <summary>Hides one message when it is disposed, unless another message has replaced it.</summary>
    sealed class MessageHandle(DialogWindow window) : IDisposable
    {
        public void Dispose()
        {
            if (window._currentMessage == this)
                window.HideDialog();
        }
    }

    static DialogWindow _instance;

    [Authored]
    UniversalTextComponent _title;

    [Authored]
    UniversalTextComponent _text;

    [Authored]
    UniversalTextComponent _cost;

    [Authored]
    Transform _purchasingObject;

    [Authored]
    TextField _sid;

    [Authored]
    View _view;

    [Authored]
    List<ButtonSettings> _buttons = [];

    Action _okButtonCallback;
    Action _cancelButtonCallback;
    Action _closeButtonCallback;
    DialogType _dialogType;

    /// <summary>Whether the Escape key has already answered this message. One about an update stays open.</summary>
    bool _isEscPressed;
    bool _hideByESC;
    MessageHandle _currentMessage;
    int _frameOfShow;
    NotificationController _notificationController;
    ShopStorage _shopStorage;

    [Inject]
    void Construct(NotificationController notificationController, ShopStorage shopStorage)
    {
        _notificationController = notificationController;
        _shopStorage = shopStorage;
        _gameMessenger.Subscribe<BattleLoadStartSignal>(CloseQuestionBeforeBattle).AddTo(Object);
    }

    /// <summary>
    /// Created when it is first needed. Its template is part of the program, so that it can also report that content is
    /// missing.
    /// </summary>
    public static DialogWindow Instance
    {
        get
        {
            if (!_instance)
                _instance = ContentSystem
                    .LoadBuiltIn<Template>(DIALOG_WINDOW_PATH)
                    .Instantiate(new(GlobalCanvas.Instance.Transform))
                    .GetComponent<DialogWindow>();
            return _instance;
        }
    }

    object IHasSubject.Subject => _currentMessage;

    public bool IsShowed => _currentMessage != null;

    /// <summary>Whether the message box is open. Does not create it.</summary>
    public static bool IsAnyShowed => _instance && _instance.IsShowed;

    // The base method is not called, because the message box is not part of the navigation. It only uses the panel and
    // the services of the base class.
    protected override void Created()
    {
        _view.ShowStarted += Open;
        _view.ShowFinished += () => _transformForAnimation.LocalScale = Vector3.One;
    }

    void Open()
    {
        _transformForAnimation.LocalScale = new(ScaleAtStart);
        _transformForAnimation.ScaleTo(1, OpenTime, Ease.OutBack).Unscaled();
    }

    protected override void Destroyed()
    {
        base.Destroyed();
        _currentMessage = null;
        if (_instance == this)
            _instance = null;
    }

    // ---- messages ----

    public IDisposable ShowError(string title, string body, Action onErrorHandler) =>
        ShowError(DialogType.Error, titleKey: title, textKey: body, onOk: onErrorHandler);

    /// <summary>
    /// Like <see cref="ShowMessage"/>, but for errors: the title can be empty, and the text need not be a key.
    /// </summary>
    public void ShowLightError(string title, string body, Action onErrorHandler) =>
        ShowError(DialogType.Message, titleKey: title, textKey: body, onOk: onErrorHandler);

    IDisposable ShowError(DialogType type, string titleKey, string textKey, Action onOk)
    {
        _sid.Text = QuibrelLog.GetSessionID;
        if (string.IsNullOrEmpty(titleKey))
            titleKey = "message.error";

        return SetDialogData(
            type,
            titleKey.Translate(),
            textKey.Translate(showUnfoundKey: false), // Returns a text that is not a key as it is.
            hideByESC: true,
            onOk
        );
    }

    /// <summary>Asks whether to do something. The buttons are "Cancel" and "OK".</summary>
    public void ShowDialog(string titleKey, string textKey, Action onOk, Action onCancel) =>
        Show(DialogType.Dialog, titleKey, textKey, onOk, onCancel);

    /// <summary>Asks a question. The buttons are "No" and "Yes".</summary>
    /// <param name="subject">
    /// The name of the player or object that the question is about. It replaces {0} in the text, and tags in it are
    /// shown as plain text.
    /// </param>
    public IDisposable ShowDialogYesNo(
        string titleKey,
        string textKey,
        Action onOk,
        Action onCancel,
        string subject = null
    )
    {
        string text = textKey.Translate(subject);
        var shown = SetDialogData(DialogType.DialogYesNo, titleKey.Translate(), text, hideByESC: true, onOk, onCancel);
        _text.RichText.Tags = subject == null; // SetDialogData has enabled them.
        return shown;
    }

    public void ShowMessage(string titleKey, string textKey, Action onOk) =>
        Show(DialogType.Message, titleKey, textKey, onOk);

    /// <summary>Says that the player must install an update before he can continue.</summary>
    [Unused]
    public void ShowUpdateMessage(string titleKey, string textKey, Action onOk) =>
        Show(DialogType.HardGameUpdate, titleKey, textKey, onOk);

    [Unused]
    public void ShowSoftUpdateMessage(string titleKey, string textKey, Action onOk, Action onCancel) =>
        Show(DialogType.SoftGameUpdate, titleKey, textKey, onOk, onCancel);

    public void ShowExitMiniGameWarningMessage(
        string titleKey,
        string textKey,
        Action onOk,
        Action onCancel,
        Action onClose
    ) => Show(DialogType.ExitMiniGame, titleKey, textKey, onOk, onCancel, onClose);

    public void ShowPremiumWarningMessage(string titleKey, string textKey, Action onOk, Action onCancel) =>
        Show(DialogType.PremiumPurchaseWarning, titleKey, textKey, onOk, onCancel);

    public void ShowRerollConfirmMessage(string titleKey, string textKey, Action onOk, Action onCancel) =>
        Show(DialogType.Reroll, titleKey, textKey, onOk, onCancel);

    public IDisposable ShowMessageWithCancel(string titleKey, string textKey, Action onCancel) =>
        Show(DialogType.Cancel, titleKey, textKey, onOk: null, onCancel);

    /// <summary>
    /// Shows a message that stays until <see cref="HideDialog"/> is called or another message replaces it.
    /// </summary>
    [Unused]
    public void ShowMessageWithoutButtons(string titleKey, string textKey) =>
        Show(DialogType.WithoutButtons, titleKey, textKey);

    [Unused]
    [Obsolete("Use TimeoutedPopupsHandler.TryShowUseRubies() instead")]
    public void ShowPurchasingMessage(string titleKey, long cost, Action onPurchase, Action onCancel)
    {
        SetDialogData(DialogType.Purchasing, titleKey.Translate(), text: "", hideByESC: true, onPurchase, onCancel);
        _text.Object.SetActive(false);
        _purchasingObject.Object.SetActive(true);
        _cost.SetText(cost.ToString(CultureInfo.InvariantCulture));
    }

    /// <summary>Says that a resource is missing, and selects the tab of the shop where it is sold.</summary>
    public void ShowNotEnoughResourcesError(
        string titleKey,
        string textKey,
        Action onOk,
        Action onCancel,
        string categoryID
    )
    {
        SelectShopCategory(categoryID);
        Show(DialogType.NotEnoughBankResources, titleKey, textKey, onOk, onCancel);
    }

    public void SelectShopCategory(string ID) => _shopStorage.TrySelectMainCategory(ID);

    IDisposable Show(
        DialogType type,
        string titleKey,
        string textKey,
        Action onOk = null,
        Action onCancel = null,
        Action onClose = null
    ) =>
        SetDialogData(
            type,
            titleKey.Translate(),
            textKey.Translate(),
            hideByESC: type != DialogType.WithoutButtons,
            onOk,
            onCancel,
            onClose
        );

    IDisposable SetDialogData(
        DialogType dialogType,
        string title,
        string text,
        bool hideByESC,
        Action onOk,
        Action onCancel = null,
        Action onClose = null
    )
    {
        _dialogType = dialogType;
        _title.SetText(title);
        _text.RichText.Tags = true;
        _text.SetText(text);
        _text.Object.SetActive(true);
        _purchasingObject.Object.SetActive(false);

        _okButtonCallback = onOk;
        _cancelButtonCallback = onCancel;
        _closeButtonCallback = onClose;

        _currentMessage = new(this);
        _isEscPressed = false;
        _hideByESC = hideByESC;
        _frameOfShow = Clock.FrameCount;

        foreach (var group in _buttons)
            group.ButtonsTransform.Object.SetActive(false); // Several types can use the same buttons.
        foreach (var group in _buttons)
            if (group.Type == dialogType)
                group.ButtonsTransform.Object.SetActive(true);
        PlacePanel();
        Transform.SetAsLastSibling(); // In front of the loading screen and everything else that was created later.
        _view.Show();
        return _currentMessage;
    }

    /// <summary>
    /// Places the panel in the middle of the window. A message about missing resources is at the top, because it would
    /// cover the price in the popup below it.
    /// </summary>
    void PlacePanel()
    {
        bool isAboutPrice = _dialogType == DialogType.NotEnoughBankResources;
        var panel = _transformForAnimation;
        panel.Pivot = new(0.5f, isAboutPrice ? 1 : 0.5f);
        panel.AnchorMin = panel.AnchorMax = panel.Pivot;
        panel.AnchoredPosition = new(0, isAboutPrice ? -TopMargin : 0);
    }

    // ---- answers ----

    void OkButton() => CloseAndInvoke(_okButtonCallback);

    void CancelButton() => CloseAndInvoke(_cancelButtonCallback);

    void CloseButton() => CloseAndInvoke(_closeButtonCallback);

    void UpdateButton() => _okButtonCallback?.Invoke();

    void CloseAndInvoke(Action callback)
    {
        HideDialog();
        callback?.Invoke();
    }

    public void HideDialog()
    {
        _currentMessage = null;
        _view.Hide(instant: true);
    }

    /// <summary>
    /// Closes a question when a battle starts, for example because a friend has accepted a duel. No callback is needed,
    /// because the windows that have asked are destroyed with their scene.
    /// </summary>
    void CloseQuestionBeforeBattle(BattleLoadStartSignal signal)
    {
        bool isQuestion =
            _dialogType
            is DialogType.Dialog
                or DialogType.DialogYesNo
                or DialogType.Reroll
                or DialogType.NotEnoughBankResources
                or DialogType.PremiumPurchaseWarning
                or DialogType.ExitMiniGame;
        if (IsShowed && isQuestion)
            HideDialog();
    }

    void CopySessionIdToBuffer()
    {
        Device.Clipboard = QuibrelLog.GetSessionID;
        _notificationController.ShowToast("notifications.copy_session_to_clipboard");
    }

    protected override void LateFrame()
    {
        _view.ResumeFade(); // A scene change may have stopped the fade.

        // The press that has opened the box must not close it.
        bool isNew = _frameOfShow == Clock.FrameCount;
        if (!IsShowed || !_hideByESC || _isEscPressed || isNew)
            return;

        // Checked in LateFrame, after the navigation has seen that the box is open. Otherwise the same press would also
        // go back.
        if (!PlayerInput.WasKeyPressed(Key.Escape))
            return;

        _isEscPressed = true;

        // The Escape key means "no" to players, so it never confirms a question. Some messages only have one button.
        switch (_dialogType)
        {
            case DialogType.ExitMiniGame:
                CloseButton();
                break;
            case DialogType.HardGameUpdate:
                UpdateButton();
                break;
            case DialogType.Error or DialogType.Message:
                OkButton();
                break;
            default:
                CancelButton();
                break;
        }
    }
}
