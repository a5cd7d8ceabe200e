namespace Korvo.MiniGame;

using System.Numerics;
using Korvo.Engine;

/// <summary>
/// A place at the forge where items can lie. It animates items that are dropped there, and lets the player take them
/// again.
/// </summary>
public sealed class Place : Component
{
    /// <summary>The tongs release an item this many seconds before it has landed.</summary>
    const float EarlyTongsTime = 0.3f;

    /// <summary>The water splashes this many seconds before the path's delay is over.</summary>
    const float SplashLead = 0.5f;

    /// <summary>The distance in pixels from which a press is a drag and not a tap.</summary>
    const float dragThreshold = 3;

    /// <summary>The minimum duration of a press that is a drag, in seconds.</summary>
    const float longPressDuration = 0.1f;

    [Authored]
    public PlaceType Type;

    readonly List<DraggedItem> _landedItems = [];
    LandingPointsController _landingPointsController;
    ItemsStatistic _itemsStatistic = new();
    Sequence _landingSequence;
    Action<DraggedItem, Place> _onLanded;
    Action<DraggedItem, Place> _onFree;
    Action<DraggedItem, Place> _onStartLanding;

    float touchStartTime;
    Vector2 touchStartPos;

    /// <summary>
    /// The object that was pressed. It is stored because a fast pointer has left the object before a drag is detected.
    /// </summary>
    RayHit _touched;

    public event Action<Place> OnHoverEnter;
    public event Action<Place> OnHoverExit;

    /// <summary>Whether an item is being held over this place.</summary>
    public bool IsPointerOver { get; private set; }
    public bool IsEmpty => _landedItems.Count == 0;

    static MiniGameMain Main => MiniGameMain.Instance;

    protected override void Created()
    {
        var paths = Object.GetComponentsInChildren<LandingPath>();
        foreach (var path in paths)
            path.FillPoints();
        _landingPointsController = new(paths, Type);
    }

    public void SubscribeToLandedEvent(Action<DraggedItem, Place> handler) => _onLanded += handler;

    public void SubscribeToStartLandingEvent(Action<DraggedItem, Place> handler) => _onStartLanding += handler;

    public void SubscribeToFreeEvent(Action<DraggedItem, Place> handler) => _onFree += handler;

    public void SetItemsStatistic(ItemsStatistic statistic) => _itemsStatistic = statistic;

    public void SetHovered(bool isHovered)
    {
        if (IsPointerOver == isHovered)
            return;
        IsPointerOver = isHovered;
        if (isHovered)
            OnHoverEnter?.Invoke(this);
        else
            OnHoverExit?.Invoke(this);
    }

    // ---- landing ----

    /// <summary>
    /// Moves an item to its position with an animation. If another item is still moving, it arrives at once.
    /// </summary>
    public void Landing(DraggedItem piece, Action onComplete)
    {
        _onStartLanding?.Invoke(piece, this);
        _landingSequence?.Kill(complete: true);

        var path = ReservePath(piece);
        var points = GetPointsOrCentre(path);
        var landingPoint = points[^1].Transform;
        piece.CurrentPointRoot = landingPoint;

        var sequence = new Sequence().OwnedBy(piece);
        _landingSequence = sequence;
        float flightTime = FillLandingAnimSequence(piece, points, sequence);
        if (path is { IsHaveAnimation: true })
        {
            sequence.AppendDelay(path.AfterLandingDelay);
            sequence.InsertCallback(
                flightTime,
                () =>
                {
                    piece.Transform.SetParent(landingPoint);
                    path.PlayAnimation();
                }
            );
        }

        if (path is { EarlyTongsHide: true })
            Main.Tongs.HideDelayed(flightTime - EarlyTongsTime);

        bool isQuenched = Type == PlaceType.Bucket && piece.Heat > 0;
        if (isQuenched)
        {
            // Counted from now, because the water splashes while the item is still sinking into it. Without a path, it
            // splashes at once.
            float splashDelay = (path?.AfterLandingDelay ?? 0) - SplashLead;
            Clock.After(
                splashDelay,
                () =>
                {
                    Main.ForgeFxController.ShowWaterSplash();
                    if (piece)
                        piece.PlayPutSound(Type);
                },
                this
            );
        }

        sequence.OnComplete(() =>
        {
            piece.Transform.SetParent(Main.Transform);
            _landedItems.Add(piece);
            OnLanded(piece);
            onComplete?.Invoke();
            _onLanded?.Invoke(piece, this);
        });
    }

    /// <summary>Places an item at once, without raising events.</summary>
    public void InstantLanding(DraggedItem piece)
    {
        _landedItems.Add(piece);
        var end = GetPointsOrCentre(ReservePath(piece))[^1];
        piece.Transform.Position = end.Position;
        piece.Transform.Rotation = end.Rotation;
        piece.Transform.LocalScale = end.Scale;
        piece.CurrentPointRoot = end.Transform;
    }

    /// <summary>Called before the event. Currently, places do nothing more with an item that has landed.</summary>
    public void OnLanded(DraggedItem piece) { }

    /// <summary>Reserves a position for the item, and returns the path to it; null if none is free.</summary>
    LandingPath ReservePath(DraggedItem piece) =>
        _landingPointsController.TryGetLandingPoint(
            piece,
            _itemsStatistic.GetItemsCount(piece.Type),
            _itemsStatistic.IsComplexMerge
        );

    /// <summary>
    /// Returns the points of the path. If no position is free, returns the centre of the place, so that the item does
    /// not stay in the air.
    /// </summary>
    LandingPoint[] GetPointsOrCentre(LandingPath path) =>
        path is { Points.Length: > 0 } ? path.Points : [Object.GetOrAddComponent<LandingPoint>()];

    /// <returns>The duration of the movement in seconds.</returns>
    static float FillLandingAnimSequence(DraggedItem piece, LandingPoint[] points, Sequence sequence)
    {
        var transform = piece.Transform;
        var rotation = transform.Rotation;
        var scale = transform.LocalScale;
        var position = transform.Position;
        float time = 0;
        for (int i = 0; i < points.Length; i++)
        {
            // Copies for the animations, which run later.
            var startRotation = rotation;
            var startScale = scale;
            var startPosition = position;
            var point = points[i];
            float seconds = point.Duration / 2; // It stores twice the time.

            var defaultEase = i == 0 ? Ease.InSine : Ease.Linear;
            if (i == points.Length - 1)
                defaultEase = Ease.OutSine;

            sequence.Insert(time, Tween.Animate(seconds, Rotate, point.RotateEase ?? defaultEase));
            sequence.Insert(time, Tween.Animate(seconds, Move, point.TranslateEase ?? defaultEase));
            sequence.Insert(time, Tween.Animate(seconds, Resize, Ease.Linear));

            time += seconds;
            rotation = point.Rotation;
            scale = point.Scale;
            position = point.Position;

            // Some easings go beyond 1. Only the rotation follows them there.
            void Rotate(float t) => transform.Rotation = Quaternion.Lerp(startRotation, point.Rotation, t);
            void Move(float t) => transform.Position = Vector3.Lerp(startPosition, point.Position, Math.Clamp(t, 0, 1));
            void Resize(float t) => transform.LocalScale = Vector3.Lerp(startScale, point.Scale, Math.Clamp(t, 0, 1));
        }
        return time;
    }

    // ---- taking a piece ----

    protected override void Frame()
    {
        bool isPressStart = PlayerInput.WasPointerPressed;
        if (!isPressStart && !PlayerInput.IsPointerHeld)
            return;

        if (isPressStart)
            _touched = default;
        bool isLocked = Main.DragLocked || Type == PlaceType.Anvil && HasItemInDisassembly;
        if (isLocked || SimpleRayCaster.CheckPointerOverUI())
            return;

        if (isPressStart)
        {
            touchStartTime = (float)Clock.Time;
            touchStartPos = PlayerInput.Pointer;
            _touched = SimpleRayCaster.HitTransform;
        }
        if (PlayerInput.IsPointerHeld && !Main.Scenario.IsAnyItemDragging)
            TakeItemUnderPointer();
    }

    void TakeItemUnderPointer()
    {
        // A tap on the anvil is a hit. So only a drag takes items from there, and from the bucket.
        bool isDragNeeded = Type is PlaceType.Anvil or PlaceType.Bucket;
        if (!isDragNeeded)
        {
            TryTake(SimpleRayCaster.HitTransform);
            return;
        }

        // A drag is only detected after a moment. The pointer may have left the pressed item by then.
        if (IsDragStarted && !TryTake(SimpleRayCaster.HitTransform))
            TryTake(_touched);
    }

    bool TryTake(RayHit hit)
    {
        if (!hit.Collider)
            return false;

        var piece = hit.Object.GetComponentInParent<DraggedItem>();
        bool canTakePiece = piece != null && _landedItems.Contains(piece) && Main.IsCanFreed(piece);
        if (canTakePiece)
        {
            FreeItem(GetItemByHighestY(piece.Type)); // The items can be stacked.
            return true;
        }

        // Not GetComponentInParent, which also finds the shelf if an item on it was pressed.
        bool isOnThisPlace = hit.Object.GetComponent<Place>() == this;
        return isOnThisPlace && TryFreeNearestItem(hit.Point);
    }

    bool HasItemInDisassembly =>
        _landedItems.Exists(piece => piece is { Type: DraggedItemType.SwordIngredient, DisassembleProgress: < 1 });
    bool IsDragStarted =>
        Vector2.Distance(PlayerInput.Pointer, touchStartPos) > dragThreshold
        && Clock.Time - touchStartTime > longPressDuration;

    public void FreeItem(DraggedItem piece)
    {
        piece.GoFree();
        RemoveItem(piece);
        _onFree?.Invoke(piece, this);
    }

    /// <summary>
    /// Lets the player take an item of the same type as the one nearest to a point. Takes the highest one, because the
    /// items can be stacked.
    /// </summary>
    public bool TryFreeNearestItem(Vector3 point)
    {
        var nearest = _landedItems
            .FindAll(Main.IsCanFreed)
            .MinBy(piece => Vector3.Distance(piece.Transform.Position, point));
        if (nearest == null)
            return false;
        FreeItem(GetItemByHighestY(nearest.Type));
        return true;
    }

    public DraggedItem GetItemByHighestY(DraggedItemType type) =>
        _landedItems.FindAll(piece => piece.Type == type).MaxBy(piece => piece.Transform.Position.Y);

    /// <summary>Removes an item that was taken or used up.</summary>
    public void RemoveItem(DraggedItem piece)
    {
        _landingPointsController.FreeLandingPoint(piece);
        _landedItems.Remove(piece);
    }

    public void Reset()
    {
        _landingSequence?.Kill();
        _landingPointsController.FreeAll();
        _landedItems.Clear();
        SetHovered(false);
    }
}
