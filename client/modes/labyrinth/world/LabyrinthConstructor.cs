/*
 * Turns the cells of the current run into scene objects and connects them to the torch, the camera
 * and the pointer. CreateLabyrynth makes a DungeonPlan from the cells and the seed, and PlaceAll
 * places its pieces in batches. The pieces, and after them the leader, are registered with the
 * caller's AsyncOperationList. When that list completes, the walls are joined, and
 * OnLabyrinthCreated places the leader, sets the camera's range and calls the caller back. Pointer
 * events reach LabyrinthMover together with the current raycast hits.
 */
namespace Korvo.Game.Labyrinth;

using System.Numerics;
using Korvo.Core;
using Korvo.Core.Content;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.GameInput;
using Korvo.GameInput.Raycast;
using Korvo.Logging;
using Korvo.Settings.Content;

/// <summary>
/// Builds the dungeon of the current run, and moves the squad's leader through it. The device stores the seed of the
/// last dungeon, so that a run looks the same on every visit.
/// </summary>
public sealed partial class LabyrinthConstructor : Component
{
    const string LAST_LABYRINTH_UID = "last_labyrinth_uid";
    const string SEED_VALUE = "seed_value";
    const string Layer = "Labyrinth";

    /// <summary>Limits the work per frame, so that the loading screen keeps moving.</summary>
    const int PiecesPerFrame = 150;

    [Authored]
    Transform _labyrinthContent;

    [Authored]
    Transform _secondFloorContent;

    [Authored]
    Transform _mainHeroContainer;

    [Authored]
    Transform _heroLightContainer;

    [Authored]
    LabyrinthMover _labyrinthMover;

    [Authored]
    JoinedScenery _masonry;

    [Authored]
    ContentReference _placeholder;

    bool _isCreated;
    bool _isSubscribed;
    Action _onCreatedDelegate;
    string _lastCreatedLabyrinthUid;
    AsyncOperationList _asyncOperationList;
    long _startTimestamp;
    /// <summary>
    /// The timer that places the batches. It is kept so that ReleaseResources can stop a build that
    /// is still running.
    /// </summary>
    IDisposable _placing;
    readonly List<MeshRenderer> _wallRenderers = [];

    LabyrinthController _labyrinthController;
    RaycastController _raycastController;
    PointerInputManager _input;
    LabyrinthFactory _labyrinthFactory;
    ModelLoader _modelLoader;
    SpecialReactiveProperty<ClientConfigs> _clientConfigs;
    LabyrinthRaycaster _raycaster;

    [Inject]
    void Construct(
        SpecialReactiveProperty<LabyrinthConstructor> labyrintConstructor,
        LabyrinthController labyrinthController,
        RaycastController raycastController,
        PointerInputManager input,
        LabyrinthFactory labyrinthFactory,
        ModelLoader modelLoader,
        SpecialReactiveProperty<ClientConfigs> clientConfigs
    )
    {
        labyrintConstructor.Value = this;
        _labyrinthController = labyrinthController;
        _raycastController = raycastController;
        _input = input;
        _labyrinthFactory = labyrinthFactory;
        _modelLoader = modelLoader;
        _clientConfigs = clientConfigs;
        // OnEnabled may run before the injection, when _input is still null and nothing can be
        // subscribed. This call makes up for it.
        Subscrube();
    }

    /// <summary>
    /// Read from the controller on each use, so it follows the current run. CreateLabyrynth needs a
    /// run to be present, while IsLabyrinthCreated also accepts null.
    /// </summary>
    LabyrinthEntity Entity => _labyrinthController.LabyrinthEntity;

    /// <summary>Whether the dungeon of the current run has been built.</summary>
    public bool IsCreated => IsLabyrinthCreated();

    bool IsLabyrinthCreated() => _isCreated && _lastCreatedLabyrinthUid == Entity?.Uid;

    public Camera GetUsedCamera() => _labyrinthMover.GetCamera();

    public void SetCameraToposition(Vector3 globalCelPosition) =>
        _labyrinthMover.SetCameraToposition(globalCelPosition);

    // ---- building ----

    public void CreateLabyrynth(AsyncOperationList asyncOperationList, Action onCreated)
    {
        if (IsLabyrinthCreated())
        {
            // The callback runs before this method returns, and the caller's operation list is
            // left untouched.
            onCreated?.Invoke();
            return;
        }

        _startTimestamp = Clock.WallClock.GetTimestamp();
        _onCreatedDelegate = onCreated;
        _lastCreatedLabyrinthUid = Entity.Uid;
        // The plan draws its variants from a generator started with the stored seed, so the same
        // cells and seed give the same pieces.
        var plan = new DungeonPlan(Entity.LabyrinthCells, _labyrinthFactory, new(GetSeedValue()));
        _asyncOperationList = asyncOperationList;
        ReleaseResources();
        PlaceAll(plan.Pieces);
    }

    /// <summary>
    /// Only one pair of uid and seed is stored. A run with another uid draws a new seed and
    /// overwrites the pair, so going back to the earlier run would draw again.
    /// </summary>
    int GetSeedValue()
    {
        if (Prefs.GetString(LAST_LABYRINTH_UID, "") == Entity.Uid)
            return Prefs.GetInt(SEED_VALUE, 0);

        int seed = Tools.Random.Range(0, int.MaxValue);
        Prefs.Set(LAST_LABYRINTH_UID, Entity.Uid);
        Prefs.Set(SEED_VALUE, seed);
        return seed;
    }

    void PlaceAll(IReadOnlyList<DungeonPiece> pieces)
    {
        int placed = 0;
        _placing = Clock.Every(0, PlaceNextPieces, this);

        void PlaceNextPieces()
        {
            // With 400 pieces, the calls place 150, 150 and 100, and the third goes on to the
            // leader. An empty plan goes on at the first call.
            for (int end = Math.Min(placed + PiecesPerFrame, pieces.Count); placed < end; placed++)
                Place(pieces[placed]);
            if (placed < pieces.Count)
                return;

            _placing.Dispose();
            // Comes after the last batch but before CanFinish, so that the operations for the
            // leader and the stand are in the list that the completion waits for.
            LoadMainHero();
            Log($"LOAD_INFO: total operations count: {_asyncOperationList.OperationsCount}");
            _asyncOperationList.SetCompleteDelegate(() =>
            {
                _asyncOperationList.SetCompleteDelegate(null); // Otherwise, later loads would call it again.
                // The join needs the renderers of loaded pieces, so it starts only when the list
                // is complete. OnLabyrinthCreated follows as its callback.
                _masonry.Join(_wallRenderers, OnLabyrinthCreated);
            });
            _asyncOperationList.CanFinish();
        }
    }

    void Place(DungeonPiece piece)
    {
        var at = ToWorld(piece.Position);
        // ToWorld mirrors the z axis, which reverses the direction of turns around y. A rotation
        // of 90 in the plan therefore becomes -90 here.
        var turn = RotateY(-piece.Rotation);
        var parent = piece.IsGround ? _secondFloorContent : _labyrinthContent;
        // Unlit pieces skip the torch materials and the binding to a cell, so a piece with a cell
        // must not be unlit.
        if (piece.IsUnlit)
            PlaceWall(piece.Key, new(at, turn, parent));
        else
            _asyncOperationList.RegisterDelegateWithInstantiate(piece.Key, at, turn, parent, OnCreated);

        void OnCreated(SceneObject instance)
        {
            TrackObjectMaterial(instance, useMaterialInstance: false);
            if (piece.Cell != null)
                OnCellCreated(instance, piece);
            else
                AddStones(instance);
        }
    }

    void PlaceWall(string key, InstantiationParameters place) =>
        _asyncOperationList.RegisterDelegate(
            ResourceManager.Instance.Instantiate(key, place),
            task =>
            {
                // If no object was created, the result is null and the wall is left out.
                if (task.Handle.Result is { } wall)
                    AddStones(wall);
            }
        );

    void AddStones(SceneObject piece)
    {
        piece.SetLayerRecursively(LayerNames.GetLayer(Layer));
        piece.GetComponentsInChildren(_wallRenderers);
    }

    void OnCellCreated(SceneObject floor, DungeonPiece piece)
    {
        floor.SetLayerRecursively(LayerNames.GetLayer(Layer));
        if (floor.GetComponent<LabyrinthCellBehaviour>() is not { } view)
        {
            VantorLog.LogError(LogCategory.RESOURCE_SYSTEM, $"The floor {piece.Key} has no LabyrinthCellBehaviour.");
            // Without the behaviour there is nothing to bind, so the whole floor is treated as
            // plain masonry, and its object and enemies are not loaded.
            AddStones(floor);
            return;
        }

        // Takes only the renderers below Masonry, unlike AddStones, which searches the whole
        // piece.
        view.Masonry.GetComponentsInChildren(_wallRenderers);
        view.BindCellData(_labyrinthController, piece.Cell, _raycastController, _modelLoader);
        if (piece.Cell.IsNeedLoadInteractableObject)
        {
            PlaceOn(piece.InteractableKey, thing => TrackObjectMaterial(thing, useMaterialInstance: false));
            PlaceOn(piece.Cell.GetIntractableFxContentKey(), view.HandleInteractableFx);
        }
        if (piece.Cell.IsNeedLoadEnemies)
            view.LoadEnemy(_asyncOperationList, piece.EnemyIndex, TrackObjectMaterial);

        void PlaceOn(string key, Action<SceneObject> onLoad)
        {
            // The object becomes a child of this container, which MoveUnitToCell shrinks to zero
            // and UndoMove sets back to full size.
            var container = view.GetInteractableContainer();
            _asyncOperationList.RegisterDelegateWithInstantiate(
                key,
                container.Position,
                Quaternion.Identity,
                container,
                thing =>
                {
                    thing.SetLayerRecursively(LayerNames.GetLayer(Layer));
                    onLoad(thing);
                }
            );
        }
    }

    void OnLabyrinthCreated()
    {
        // Also sends the leader's position to the materials, which have been collected during
        // loading. It has to run after the leader's model or figure is set, or it does nothing.
        UpdateMainHeroToCurrentPoint();
        // The second dimension of the cells is the number of columns. SetSize also moves the
        // camera to the left limit, so a caller that wants another view must set it in onCreated
        // or later.
        _labyrinthMover.SetSize(Entity.LabyrinthCells.GetLength(1));
        _isCreated = true;
        var loadTime = Clock.WallClock.GetElapsedTime(_startTimestamp);
        Log($"LOAD_INFO: all labyrinth load time: {(long)loadTime.TotalMilliseconds}");
        var onCreated = _onCreatedDelegate;
        // Cleared before the call, so that a callback that starts another build does not lose its
        // own delegate.
        _onCreatedDelegate = null;
        onCreated?.Invoke();
    }

    /// <summary>Also writes to the console, where the log is usually muted.</summary>
    static void Log(string message)
    {
        VantorLog.LogDebug(LogCategory.SYSTEM, message);
        EngineConsole.Write(message);
    }

    void ReleaseResources()
    {
        // Stops the batches first, so that no more pieces are placed after the release.
        _placing?.Dispose();
        ReleaseMainHero();
        _asyncOperationList?.Release();
        _wallRenderers.Clear();
        _masonry.Clear();
        ClearMaterials();
    }

    // ---- positions ----

    /// <summary>Mirrors the z axis of the plan. Otherwise columns would run to the left on the screen.</summary>
    static Vector3 ToWorld(Vector3 plan) => plan with { Z = 2 * DungeonPlan.GetPosition(0, 0).Z - plan.Z };

    static Quaternion RotateY(float degrees) => Angles.FromEuler(new(0, degrees, 0));

    /// <summary>
    /// If the entity returns no coordinates for the cell, the result is the zero vector.
    /// </summary>
    Vector3 PositionOf(LabyrinthCell cell) =>
        Entity.GetCorrectCoordinates(cell) is var (i, j) ? ToWorld(DungeonPlan.GetPosition(i, j)) : default;

    // ---- the pointer ----

    void Subscrube()
    {
        // The flag keeps the handlers from being added twice, since both Construct and OnEnabled
        // call this.
        if (_isSubscribed || _input is null)
            return;

        _isSubscribed = true;
        _input.Pressed += OnPressed;
        _input.Dragged += OnDragged;
        _input.Released += OnReleased;
        _raycaster = new(_labyrinthMover);
        _raycastController.AddRaycaster(_raycaster, index: -1);
    }

    void Unsubscribe()
    {
        if (!_isSubscribed)
            return;

        _isSubscribed = false;
        _input.Pressed -= OnPressed;
        _input.Dragged -= OnDragged;
        _input.Released -= OnReleased;
        // Needs the same instance that was added, which is why the raycaster is kept in a field.
        _raycastController.RemoveRaycaster(_raycaster);
    }

    void OnPressed(Vector2 _) => _labyrinthMover.InputOnPressed(_raycastController.RaycastsHit);

    void OnDragged(Vector2 _) => _labyrinthMover.InputOnDragged(_raycastController.RaycastsHit);

    /// <summary>
    /// Needs no hits, so a drag also ends when the pointer is no longer over the dungeon.
    /// </summary>
    void OnReleased(Vector2 _) => _labyrinthMover.InputOnReleased();

    protected override void OnEnabled() => Subscrube();

    /// <summary>
    /// Disabling only detaches the input. The dungeon stays in place until the component is
    /// destroyed or another one is built.
    /// </summary>
    protected override void OnDisabled() => Unsubscribe();

    protected override void Destroyed()
    {
        Unsubscribe();
        ReleaseResources();
    }
}
