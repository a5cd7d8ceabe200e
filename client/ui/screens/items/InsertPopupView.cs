namespace Korvo.UI;

using System.Numerics;
using Korvo.Const;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Extensions;
using Korvo.Game.ProfileWindow;
using Korvo.Remote;
using Korvo.Tools;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// The base of the popups for runes and enchantments: a scrolling row, in which the middle element is selected, and the
/// request that inserts it into an item.
/// </summary>
public abstract class InsertPopupView : BaseWindow
{
    const float AlignTime = 0.5f;

    /// <summary>
    /// The slowest movement of the row, in reference units per frame. A slower row is treated as stopped.
    /// </summary>
    const float MinMovement = 0.2f;

    /// <summary>The row of runes or enchantments. Its viewport is as wide as one element.</summary>
    [Authored("row")]
    ScrollView _runesScrollRect;

    [Authored("catcher")]
    PointerHandlerComponent _pointerHandlerComponent;

    [Authored("previous")]
    Button _previousButton;

    [Authored("next")]
    Button _nextButton;

    [Authored]
    float _elementWidth;

    protected CacheDataController _cacheDataController;
    NotificationController _notificationController;
    ArtifactsStorage _artifactsStorage;

    /// <summary>Runs while the row scrolls to an element.</summary>
    Timer _timerUnit;
    Vector2 _lastNormalizedValue;
    int _targetIndex;
    bool _isScrollMoved;
    bool _isInserting;

    [Inject]
    void ConstructInsert(
        NotificationController notifications,
        ArtifactsStorage artifactsStorage,
        CacheDataController cache
    )
    {
        _notificationController = notifications;
        _artifactsStorage = artifactsStorage;
        _cacheDataController = cache;
    }

    /// <summary>How far the row can scroll: the distance between the first and the last element.</summary>
    float ScrollRange => _runesScrollRect.Content.Size.X - _elementWidth;
    int CurrentIndex => _timerUnit != null ? _targetIndex : GetIndexAt(_runesScrollRect.NormalizedPosition.X);

    protected abstract void Select(int index);

    public void SelectPrevious() => AlignContent(CurrentIndex - 1);

    public void SelectNext() => AlignContent(CurrentIndex + 1);

    protected override void Created()
    {
        base.Created();
        _runesScrollRect.Changed += OnRunesScrollChanged;
        // This component lies over the row, and passes the input on.
        _pointerHandlerComponent.PointerDown += StopAligning;
        _pointerHandlerComponent.PointerUp += OnPointerUp;
        _pointerHandlerComponent.Click += OnClick;
        _pointerHandlerComponent.InitializeDrag += _runesScrollRect.OnPointerDown;
        _pointerHandlerComponent.DragStart += _runesScrollRect.OnBeginDrag;
        _pointerHandlerComponent.Drag += _runesScrollRect.OnDrag;
        _pointerHandlerComponent.DragEnd += _runesScrollRect.OnEndDrag;
        _gameMessenger.Subscribe<RequestToServerSignal>(OnRequest).AddTo(Object);
    }

    protected override void Destroyed()
    {
        _timerUnit?.Dispose();
        base.Destroyed();
    }

    public override void PrepareShow()
    {
        base.PrepareShow();
        StopAligning();
        _runesScrollRect.StopMovement();
        _runesScrollRect.Content.AnchoredPosition = Vector2.Zero;
        _runesScrollRect.Horizontal = false; // until the popup is fully shown
        _isInserting = false;
    }

    protected override void ShowAnimationComplete()
    {
        base.ShowAnimationComplete();
        _runesScrollRect.Horizontal = true;
    }

    protected override void Frame()
    {
        _isScrollMoved = false; // The row reports its movement later in this frame, for OnPointerUp in the next.
        int lastIndex = GetIndexAt(normalizedPosition: 1);
        _previousButton.Interactable = CurrentIndex > 0;
        _nextButton.Interactable = CurrentIndex < lastIndex;
    }

    /// <summary>Sends the request, unless the previous one is still running.</summary>
    /// <param name="toast">The text key of the message after a success.</param>
    /// <param name="message">The message that notifies the hero's screen.</param>
    protected void Insert(Action<Action<bool, string>> send, string toast, string message)
    {
        if (_isInserting)
            return;

        _isInserting = true; // Until the popup opens again, or OnRequest allows another attempt.
        send(
            (isDone, artifactUid) =>
            {
                if (isDone)
                {
                    _notificationController.ShowToast(toast);
                    var artifact = _artifactsStorage.GetArtifactByUID(artifactUid);
                    // The item's popup reads the first entry, and the hero's screen the second one.
                    _cacheDataController.AddCacheData(UIConst.SELECTED_ITEM_CACHE_NAME, artifact);
                    _cacheDataController.AddCacheData(UIConst.NEW_SELECTED_ITEM_CACHE_NAME, artifact);
                }
                GoBackIfOpen(); // Also after a refusal, whose reason is shown in a message box.
                Raise(UPDATE_ITEM_POPUP);
                Raise(message);
            }
        );
    }

    /// <summary>
    /// Allows another attempt if the server has ignored the request. Then nothing is called back, and the popup stays
    /// open.
    /// </summary>
    void OnRequest(RequestToServerSignal signal)
    {
        if (signal.RequestName is not (RemoteEventName.rune_insert or RemoteEventName.enchant_item))
            return;
        if (signal is { RequestState: RequestToServerSignal.RequestStates.Finished, IsOk: false })
            _isInserting = false;
    }

    void OnRunesScrollChanged(Vector2 position)
    {
        Select(CurrentIndex);
        _isScrollMoved = Math.Abs(ScrollRange * (position.X - _lastNormalizedValue.X)) > MinMovement;
        _lastNormalizedValue = position;
        bool isAtEnd = position.X is <= 0 or >= 1; // There, an element is already in the middle.
        if (!_isScrollMoved && _timerUnit == null && !isAtEnd)
            AlignContent(CurrentIndex);
    }

    void OnPointerUp()
    {
        if (!_isScrollMoved)
            AlignContent(CurrentIndex);
    }

    /// <summary>Scrolls to the tapped element.</summary>
    void OnClick(PointerEvent e)
    {
        float x = _runesScrollRect.Content.ToLocal(UiSpace.ToWorld(e.Position)).X;
        AlignContent((int)MathF.Floor(x / _elementWidth));
    }

    int GetIndexAt(float normalizedPosition) => (int)MathF.Round(normalizedPosition * ScrollRange / _elementWidth);

    void AlignContent(int index)
    {
        StopAligning();
        float start = _runesScrollRect.NormalizedPosition.X;
        float target = ScrollRange > 0 ? Math.Clamp(index * _elementWidth / ScrollRange, 0, 1) : 0;

        _runesScrollRect.StopMovement();
        _runesScrollRect.Horizontal = false;
        _targetIndex = GetIndexAt(target);
        _timerUnit = Timer.StartTimer(
            AlignTime,
            progress => MoveRow(float.Lerp(start, target, Ease.OutSine.Evaluate(progress))),
            StopAligning
        );
    }

    void MoveRow(float position) =>
        _runesScrollRect.NormalizedPosition = _runesScrollRect.NormalizedPosition with { X = position };

    void StopAligning()
    {
        _timerUnit?.Stop(completeTimer: false);
        _timerUnit = null;
        _runesScrollRect.Horizontal = true;
    }
}
