namespace Korvo.GameInput.Raycast;

using System.Numerics;
using Korvo.Engine;
using Korvo.GameInput.DragAndDrop;
using Korvo.GameInput.DragNDrop;

/// <summary>
/// Finds the objects under the pointer, raises events for presses on them, and starts and ends drags. The interface
/// does not block the objects behind it: its hits are only the first in the list, and each listener decides whether to
/// ignore the others.
/// </summary>
public sealed class RaycastController : Component, IDisposable
{
    readonly List<IRaycaster> _raycasters = [];
    readonly List<RaycastObj> _raycastsHit = [];
    PointerInputManager _inputManager;

    /// <summary>The object that was pressed; null if there was none.</summary>
    RaycastObj _startObject;
    AbstractDragble _dragbleObject;
    IDragNDropSource _currentDragSource;
    MouseMoveData _currentMoveData;

    /// <summary>
    /// How many parts of the interface the last search has found. It can be that of the previous frame.
    /// </summary>
    int _uiObjectCount;

    /// <summary>The same for objects in the world. Nothing reads it.</summary>
    int _wolrdObjectCount;

    /// <summary>Whether the current press has become a swipe. It is then no click.</summary>
    bool _isSwipeRegistered;

    /// <summary>Whether the objects under the pointer were already searched in this frame.</summary>
    bool _isGetRaycast;

    /// <summary>
    /// Raised with the frontmost object, or with null. Only draggable objects subscribe, while they are or can be
    /// dragged, and always to all three events (see <see cref="IsDrag"/>).
    /// </summary>
    public event Action<RaycastObj> OnPress,
        OnHold,
        OnUp;

    /// <summary>
    /// Raised while an object is dragged over another one. The source is null if the dragged object has none.
    /// </summary>
    public event Action<RaycastObj, AbstractDragble, IDragNDropSource> OnDragHold;

    /// <summary>Raised when the pointer was pressed and released on the same object, without a swipe.</summary>
    public event Action<RaycastObj> OnClick;

    /// <summary>Raised for swipes while the pointer is not over the interface.</summary>
    public event Action<SwipeType> OnSwipe;

    /// <summary>Raised for the press, in every frame until the release, and for the release.</summary>
    public event Action<MouseMoveData> OnMove;

    [Inject]
    void Construct(IRaycaster[] raycasters, PointerInputManager inputManager)
    {
        _inputManager = inputManager;
        _raycasters.AddRange(raycasters);
        inputManager.Pressed += DragOnperformed;
        inputManager.Dragged += MoveOnperformed;
        inputManager.Released += DropOnperformed;
        inputManager.Swiped += SwipeOnperformed;
    }

    /// <summary>Called by the container, which has created this component as a service.</summary>
    public void Dispose()
    {
        if (!_inputManager)
            return;
        _inputManager.Pressed -= DragOnperformed;
        _inputManager.Dragged -= MoveOnperformed;
        _inputManager.Released -= DropOnperformed;
        _inputManager.Swiped -= SwipeOnperformed;
    }

    /// <summary>Whether an object is being dragged, or will be dragged by the next press.</summary>
    public bool IsDrag => OnPress != null && OnHold != null && OnUp != null;

    // ---- objects under the pointer ----

    /// <param name="index">The position in the list; negative for the end.</param>
    public void AddRaycaster(IRaycaster raycaster, int index) =>
        _raycasters.Insert(index < 0 ? _raycasters.Count : index, raycaster);

    public void RemoveRaycaster(IRaycaster raycaster) => _raycasters.Remove(raycaster);

    /// <summary>
    /// The objects under the pointer. They are searched once per frame, and must be read before the late updates.
    /// </summary>
    public List<RaycastObj> RaycastsHit
    {
        get
        {
            if (_isGetRaycast)
                return _raycastsHit;
            GetRaycastObject(PlayerInput.Pointer);
            CalculateObjects();
            _isGetRaycast = true;
            return _raycastsHit;
        }
    }

    RaycastObj FirstHit => RaycastsHit is [var first, ..] ? first : null;

    void GetRaycastObject(Vector2 position)
    {
        foreach (var raycaster in _raycasters)
            _raycastsHit.AddRange(raycaster.GetRaycast(position) ?? []);
    }

    void CalculateObjects()
    {
        _uiObjectCount = 0;
        foreach (var hit in _raycastsHit)
            if (hit.raycastObjectType == RaycastObjectType.UIObject)
                _uiObjectCount++;
        _wolrdObjectCount = _raycastsHit.Count - _uiObjectCount;
    }

    protected override void LateFrame()
    {
        _isGetRaycast = false;
        _raycastsHit.Clear();
    }

    IEnumerable<IDragNDropSource> SourcesUnderPointer() =>
        RaycastsHit.Select(hit => hit.transform.GetComponent<IDragNDropSource>()).Where(Exists);

    // ---- the press (Drag), every frame of it (Move), and the release (Drop) ----

    void DragOnperformed(Vector2 position)
    {
        _isSwipeRegistered = false;
        _currentMoveData = new()
        {
            StartPosition = position,
            CurrentPosition = position,
            IsStarted = true,
        };

        // If the pressed part of the interface has disappeared since, the press must not reach the object behind it.
        // Its release can, but is then no click.
        var hit = FirstHit;
        bool isInWorld = hit is { raycastObjectType: RaycastObjectType.WorldObject };
        if (isInWorld && !UiInput.IsPressForScene)
            hit = null;

        // Before OnPress is raised, because the object starts its drag when it receives this event.
        if (!IsDrag && hit?.transform.GetComponent<AbstractDragble>() is { IsActive: true } dragble)
            StartDrag(dragble);

        _startObject = hit;
        _currentMoveData.RaycastObj = hit;
        Faults.InvokeHandlers(OnPress, hit);
        Faults.InvokeHandlers(OnMove, _currentMoveData);
    }

    void StartDrag(AbstractDragble dragble)
    {
        _dragbleObject = dragble;
        dragble.Subscribe(unsubscribeAfterDrop: true);
        _currentDragSource = SourcesUnderPointer().FirstOrDefault();
        if (_currentDragSource != null)
            dragble.SetDragSourceData(_currentDragSource);
    }

    void MoveOnperformed(Vector2 position)
    {
        if (_currentMoveData == null)
            return;

        _currentMoveData.CurrentPosition = position;
        _currentMoveData.IsStarted = false;
        var hit = FirstHit;
        Faults.InvokeHandlers(OnHold, hit);
        _currentMoveData.RaycastObj = hit;
        if (_dragbleObject && hit != null)
            OnDragHold?.Invoke(hit, _dragbleObject, _currentDragSource);
        Faults.InvokeHandlers(OnMove, _currentMoveData);
    }

    void DropOnperformed(Vector2 position)
    {
        var move = _currentMoveData;
        if (move == null)
            return;

        var hit = FirstHit;
        move.CurrentPosition = position;
        move.IsEnded = true;
        move.RaycastObj = hit;
        Faults.InvokeHandlers(OnUp, hit);
        Faults.RunSafely(DropOnOtherSource);
        _dragbleObject = null;
        _currentDragSource = null;

        bool isClick = !_isSwipeRegistered && hit != null && hit.transform == _startObject?.transform;
        if (isClick)
            Faults.InvokeHandlers(OnClick, _startObject);

        Faults.InvokeHandlers(OnMove, move);
        _currentMoveData = null;
        _startObject = null;
    }

    // Only an object that was dragged out of a source can be dropped on another source.
    void DropOnOtherSource()
    {
        if (_dragbleObject.OrNull() is not { IsActive: true } dragged || _currentDragSource == null)
            return;
        SourcesUnderPointer()
            .FirstOrDefault(source => source.GetId() != _currentDragSource.GetId())
            ?.ObjectDrop(dragged);
    }

    void SwipeOnperformed(SwipeType type)
    {
        _isSwipeRegistered = true;
        if (_uiObjectCount == 0)
            Faults.InvokeHandlers(OnSwipe, type);
    }
}
