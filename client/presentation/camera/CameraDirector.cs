namespace Korvo.Presentation;

using System.Numerics;
using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.GameInput;
using Korvo.GameInput.Raycast;
using Korvo.GOHelpers;
using Korvo.Logging;

/// <summary>Controls the camera of a scene, and moves it between named points.</summary>
public class CameraDirector : Component
{
    [Authored("start")]
    CameraPointType _defaultPosition;

    [Authored("camera")]
    Camera _usedCamera;

    [Authored("mover"), Optional]
    protected CameraMover _cameraMover;

    ClipPlayer _animationComponent;
    Sequence _animationSequence;
    CameraDirectorData __pointsData;
    CameraPointType __targetPoint;

    /// <summary>Whether a point was set, perhaps before this component was created.</summary>
    bool _isTargetPointChanged;

    /// <summary>The aspect ratio of the window for which the camera was placed.</summary>
    float _placedAspectRatio;
    CameraPointData _savedPointData;
    TransformTracker _relativeTransform;
    protected GameMessenger _gameMessenger;
    RaycastController _raycastController;
    PointerInputManager _input;

    [Inject]
    void Construct(GameMessenger gameMessenger, RaycastController raycastController, PointerInputManager input)
    {
        _gameMessenger = gameMessenger;
        _raycastController = raycastController;
        _input = input;
        input.Pressed += InputOnPressed;
        input.Dragged += InputOnDragged;
        input.Released += InputOnReleased;
    }

    public Camera UsedCamera => _usedCamera;

    /// <summary>The point where the camera is, or to which it is moving. Dragging does not change it.</summary>
    public CameraPointType CurrentPoint => __targetPoint;
    public bool InAnimation => _animationSequence is { IsPlaying: true };

    /// <summary>The name of the object with the camera points; empty for the first object that is found.</summary>
    protected virtual string CameraDirectorDataName => "";

    static float AspectRatio => (float)Device.Width / Device.Height;

    protected override void Created()
    {
        _placedAspectRatio = AspectRatio;
        _animationComponent = _usedCamera.GetComponent<ClipPlayer>();

        var data = PointsData;
        if (data)
        {
            SetCameraToPosition(_isTargetPointChanged ? __targetPoint : _defaultPosition);
            _gameMessenger.RaiseEvent(new CameraDirectorInitSignal(this));
            _usedCamera.Background = data.backgroundColor;
        }

        // Also without points, because the mover needs the camera.
        _cameraMover.OrNull()?.Init(data, _usedCamera);
        _usedCamera.Clear = ClearMode.Color;
    }

    protected override void LetGo()
    {
        if (_input is null)
            return;

        _input.Pressed -= InputOnPressed;
        _input.Dragged -= InputOnDragged;
        _input.Released -= InputOnReleased;
    }

    /// <summary>
    /// Places the camera again after the window was resized, so that the whole view of the point stays visible. If the
    /// player can drag the camera, it stays where he has left it.
    /// </summary>
    protected override void Frame()
    {
        if (_placedAspectRatio == AspectRatio || InAnimation)
            return;

        _placedAspectRatio = AspectRatio;
        bool isDraggable = _cameraMover && __targetPoint == _defaultPosition;
        if (!isDraggable)
            SetCameraToPosition(__targetPoint);
    }

    void InputOnPressed(Vector2 position) => _cameraMover.OrNull()?.InputOnPressed(_raycastController.RaycastsHit);

    void InputOnDragged(Vector2 position) => _cameraMover.OrNull()?.InputOnDragged(_raycastController.RaycastsHit);

    void InputOnReleased(Vector2 position) => _cameraMover.OrNull()?.InputOnReleased();

    // ---- points ----

    CameraDirectorData PointsData
    {
        get
        {
            if (!__pointsData)
                __pointsData = FindPointsData(CameraDirectorDataName);
            return __pointsData;
        }
    }

    /// <param name="name">The name of the object with the points; empty for any.</param>
    static CameraDirectorData FindPointsData(string name)
    {
        var all = SceneObject.FindActiveComponents<CameraDirectorData>();
        var named = Array.Find(all, data => name == "" || data.Name == name);
        if (all.Length == 0)
            LogError("Can't find CameraDirectorData");
        else if (!named)
            LogError($"Can't find CameraDirectorData with name {name}. Use default");
        return named ?? all.FirstOrDefault();
    }

    public CameraPointData GetPoint(CameraPointType cameraPositionType) => PointsData?.GetPoint(cameraPositionType);

    /// <summary>
    /// Places the camera at a point at once, without signals. Does not stop a running move; see <see cref="StopMove"/>.
    /// </summary>
    public void SetCameraToPosition(CameraPointType cameraPositionType)
    {
        var point = GetPoint(cameraPositionType);
        if (point?.GetScreenPose() is not { } pose)
            return;

        SetTarget(point);
        _usedCamera.Transform.Position = pose.Position;
        _usedCamera.Transform.Euler = pose.Rotation;
        _usedCamera.Fov = pose.FOV;
    }

    void SetTarget(CameraPointData point)
    {
        __targetPoint = point.PointType;
        _isTargetPointChanged = true;
        SetRelativeTransform(point.RelativeTransform);
    }

    // ---- moves ----

    /// <param name="onComplete">
    /// Called at once if the camera is at this point already, or is moving to it. Never called if the point does not
    /// exist, or if the move is ignored or replaced.
    /// </param>
    /// <param name="isCanInterrupt">
    /// Whether this move replaces a running one. If false, this move is ignored while another one runs.
    /// </param>
    /// <param name="overrideTime">The seconds that the move takes; 0 for the time of the point.</param>
    /// <param name="houseWidgetIsVisibly">
    /// Sent with the signal of the move: if true, the widgets of all houses are shown, otherwise only those of the new
    /// point.
    /// </param>
    public void MoveToPosition(
        CameraPointType cameraPositionType,
        Action<CameraPointType> onComplete = null,
        bool isCanInterrupt = false,
        float overrideTime = 0,
        Ease? overrideEase = null,
        bool houseWidgetIsVisibly = false
    )
    {
        bool isThereOrOnTheWay = cameraPositionType == __targetPoint;
        if (isThereOrOnTheWay)
            onComplete?.Invoke(cameraPositionType);
        else
            MoveToPosition(
                GetPoint(cameraPositionType),
                onComplete,
                isCanInterrupt,
                overrideTime,
                overrideEase,
                houseWidgetIsVisibly
            );
    }

    void MoveToPosition(
        CameraPointData point,
        Action<CameraPointType> onComplete,
        bool isCanInterrupt,
        float overrideTime,
        Ease? overrideEase,
        bool houseWidgetIsVisibly
    )
    {
        if (point?.GetScreenPose() is not { } pose)
            return;

        _cameraMover.OrNull()?.StopAnimations(); // A scroll could end later than this move, at another place.
        if (InAnimation)
        {
            if (!isCanInterrupt)
                return;
            _animationSequence.Kill();
        }

        var from = __targetPoint;
        SetTarget(point);

        float time = overrideTime != 0 ? overrideTime : point.MoveTime;
        var ease = overrideEase ?? point.Ease;
        var eye = _usedCamera.Transform;
        _animationSequence = new Sequence()
            .OwnedBy(this)
            .Insert(0, eye.MoveTo(pose.Position, time, ease))
            .Insert(0, Tween.RotateTo(() => eye.Euler, angles => eye.Euler = angles, pose.Rotation, time, ease))
            .Insert(0, Tween.To(() => _usedCamera.Fov, fov => _usedCamera.Fov = fov, pose.FOV, time, ease))
            .OnComplete(() => CompleteMove(__targetPoint, onComplete));
        _gameMessenger.RaiseEvent(new ChangeCameraPositionSignal(from, __targetPoint, time, houseWidgetIsVisibly));
    }

    /// <summary>Stops the running move, because the caller itself moves the camera to its end from now on.</summary>
    public void StopMove() => _animationSequence?.Kill();

    void CompleteMove(CameraPointType point, Action<CameraPointType> onComplete)
    {
        onComplete?.Invoke(point);
        _gameMessenger.RaiseEvent(new ChangeCameraPositionCompleteSignal(point));
    }

    /// <summary>
    /// Stores the current position of the camera, which may differ from the point after a drag. The stored position is
    /// fixed, even if the point follows a moving object.
    /// </summary>
    public void SaveCurrentPoint()
    {
        var point = GetPoint(__targetPoint);
        if (point == null)
            return;

        // Stores the same position for all aspect ratios.
        var eye = _usedCamera.Transform;
        _savedPointData = new()
        {
            PointType = point.PointType,
            MoveTime = point.MoveTime,
            Ease = point.Ease,
            AnimationClips = [.. point.AnimationClips],
            aspectPointDatas = point.aspectPointDatas.ConvertAll(pose => new AspectPointData
            {
                CameraAspect = pose.CameraAspect,
                Position = eye.Position,
                Rotation = eye.Euler,
                FOV = _usedCamera.Fov,
            }),
        };
    }

    public void ReturnToSavedPoint(
        Action<CameraPointType> onComplete = null,
        bool isCanInterrupt = false,
        float overrideTime = 0
    ) =>
        MoveToPosition(
            _savedPointData,
            onComplete,
            isCanInterrupt,
            overrideTime,
            overrideEase: null,
            houseWidgetIsVisibly: false
        );

    /// <summary>Attaches the camera to a transform, without changing its position; null detaches it.</summary>
    public void SetRelativeTransform(Transform transform)
    {
        var eye = _usedCamera.Transform;
        if (!transform)
        {
            if (_relativeTransform)
            {
                eye.SetParent(_relativeTransform.Transform.Parent);
                _relativeTransform.Object.Destroy();
                _relativeTransform = null;
            }
            return;
        }

        var position = eye.Position;
        var rotation = eye.Rotation;
        if (!_relativeTransform)
        {
            // With the transform itself as parent, the camera would also be scaled and destroyed with it.
            _relativeTransform = new SceneObject("Relative", eye.Parent).AddComponent<TransformTracker>();
            eye.SetParent(_relativeTransform.Transform);
        }

        // Moves the tracker to the transform. The camera below it moves, too, and is placed again.
        _relativeTransform.SetTransform(transform);
        eye.Position = position;
        eye.Rotation = rotation;
    }

    // ---- clips ----

    /// <summary>Plays one of the current point's clips.</summary>
    [Unused]
    public void PlayAnimation(string clipName, Action onComplete)
    {
        if (HasClipPlayer())
            PlayAnimation(GetPoint(__targetPoint)?.GetClip(clipName), onComplete);
    }

    /// <param name="clip">If null, nothing happens, and <paramref name="onComplete"/> is not called.</param>
    /// <param name="onComplete">Called at the end of the clip, which is then stopped. If null, it is not stopped.</param>
    public void PlayAnimation(AnimationClip clip, Action onComplete)
    {
        if (!HasClipPlayer() || clip == null)
            return;

        if (_animationComponent.FindClip(clip.Name) == null)
            _animationComponent.AddClip(clip, clip.Name);
        _animationComponent.Play(clip.Name);
        if (onComplete == null)
            return;

        Clock.After(
            clip.Length,
            () =>
            {
                _animationComponent.Stop(clip.Name);
                onComplete();
            },
            this
        );
    }

    bool HasClipPlayer()
    {
        if (!_animationComponent)
            LogError("PlayAnimation error: camera does not have AnimationComponent");
        return _animationComponent;
    }

    static void LogError(string message) => VantorLog.LogError(LogCategory.RESOURCE_SYSTEM, message);
}
