namespace Korvo.Game.Labyrinth;

using System.Numerics;
using Korvo.Const;
using Korvo.Core.Content;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.Player;
using Korvo.GameInput.Raycast;

/// <summary>
/// One cell of the dungeon. The player can tap it, and it shows an object or an enemy. Most enemies are silhouettes
/// until the squad can reach them.
/// </summary>
public sealed class LabyrinthCellBehaviour : Component
{
    const string Layer = "Labyrinth";
    const string IdleCycleOffset = "IdleCycleOffset";
    const int RevealedColumns = 3;
    static readonly Quaternion TowardsSquad = Angles.FromEuler(new(0, -90, 0));

    /// <summary>
    /// A shade over the cells of the next column that are not available, and over those that the squad has passed.
    /// </summary>
    [Authored]
    SceneObject _cellImage;

    [Authored]
    SceneObject _interactableContainer;

    [Authored]
    SceneObject _enemiesContainer;

    [Authored]
    SceneObject _enemyFxContainer;

    [Authored]
    SceneObject _cellTypeMarker;

    [Authored]
    SceneObject _masonry;

    [Authored]
    ContentReference _darkUnitAsset;

    [Authored]
    ContentReference _darkUnitFxAsset;

    [Authored]
    ContentReference _placeholder;

    /// <summary>Seconds from the start of the effect until the enemy replaces its silhouette.</summary>
    [Authored]
    float _timeBeforeSwitch;

    /// <summary>Seconds from then until the effect is hidden.</summary>
    [Authored]
    float _timeBeforeDestroy;

    LabyrinthCell _labyrinthCell;
    LabyrinthController _labyrinthController;
    RaycastController _raycastController;
    ModelLoader _modelLoader;
    DummyLoader _unitLoader;
    Action _unitLoadCompleteDelegate;

    /// <summary>Whether the enemy has a model. Far ahead, only its silhouette is loaded.</summary>
    bool _isNeedLoadMainModel;

    /// <summary>The enemy's model. If the model could not be loaded, a placeholder object.</summary>
    SceneObject _unitObject;
    SceneObject _darkUnitObject;
    SceneObject _interactableFx;
    SceneObject _darkFxObject;
    SceneObject _standObject;
    Action<SceneObject, bool> _trackMaterialDelegate;
    bool _isRevealing;

    /// <summary>The part of the floor that never changes, and is therefore joined with the walls and columns.</summary>
    public SceneObject Masonry => _masonry;

    public Transform GetInteractableContainer() => _interactableContainer.Transform;

    /// <summary>The position of the marker that shows what is on the cell.</summary>
    public Transform CellTypeMarker => _cellTypeMarker.Transform;

    LabyrinthEntity Entity => _labyrinthController.LabyrinthEntity;

    public void BindCellData(
        LabyrinthController labyrinthController,
        LabyrinthCell labyrinthCell,
        RaycastController raycastController,
        ModelLoader modelLoader
    )
    {
        _labyrinthController = labyrinthController;
        _labyrinthCell = labyrinthCell;
        _raycastController = raycastController;
        _modelLoader = modelLoader;
        _raycastController.OnClick += OnClick;
        _labyrinthController.OnLabyrinthCellsUpdated += UpdateVisual;
        _labyrinthCell.SetBehaviourScript(this);

        // Sets the position in the scene's axes: floors are rotated at random, but all markers must be on the same
        // side.
        _cellTypeMarker.Transform.Position = Transform.Position + _cellTypeMarker.Transform.LocalPosition;
        UpdateVisual();
    }

    protected override void Destroyed()
    {
        if (_labyrinthCell == null)
            return;

        _raycastController.OnClick -= OnClick;
        _labyrinthController.OnLabyrinthCellsUpdated -= UpdateVisual;
        if (_labyrinthCell.LabyrinthCellBehaviour == this)
            _labyrinthCell.SetBehaviourScript(null);
        _unitLoader?.ReleaseModel();
        _unitLoader = null;
        _trackMaterialDelegate = null;
    }

    /// <summary>Selects the cell. Taps on the object or the enemy on the cell also select it.</summary>
    void OnClick(RaycastObj hit)
    {
        if (hit?.transform?.IsChildOf(Transform) == true)
            _labyrinthController.SelectCell(_labyrinthCell);
    }

    // ---- visibility ----

    void UpdateVisual()
    {
        // Changes nothing if there is no current cell, because the distance to the squad is then unknown.
        if (Entity.GetCurrentCell() is not { } current)
            return;

        int columnsAhead = _labyrinthCell.DifferenceBetweenCurrent;
        bool isNextColumn = columnsAhead == 1;
        bool isPassed = columnsAhead <= 0 && _labyrinthCell != current;

        bool isShown = columnsAhead >= 2 || isNextColumn && _labyrinthCell.IsNear;
        _interactableContainer.SetActive(isShown);
        _enemiesContainer.SetActive(isShown);
        _enemyFxContainer.SetActive(isShown);
        _cellTypeMarker.SetActive(_labyrinthCell.IsTypeMarkerVisible());
        UpdateDarkUnit();

        // Once the player has selected a cell, it is no longer available, so the shade covers it, too.
        bool isAvailable = _labyrinthCell.CellState == CellState.Available;
        _cellImage.SetActive(isPassed || isNextColumn && !isAvailable);

        if (_labyrinthCell.IsNeedShowInteractableFx() && _interactableFx)
        {
            _labyrinthCell.ResetStatusChangeFlag();
            PlayEffect(_interactableFx);
        }
        if (_labyrinthCell is BattleLabyrinthCell battle)
            _enemiesContainer.Transform.LocalScale = new(battle.GetEnemyContainerScale());
    }

    void PlayEffect(SceneObject effect)
    {
        effect.SetActive(true);
        foreach (var particles in effect.GetComponentsInChildren<ParticleSystem>())
            particles.Play(withChildren: false);
        Clock.After(_timeBeforeSwitch + _timeBeforeDestroy, () => effect.SetActive(false), effect);
    }

    /// <summary>Sets the effect that is played when the squad comes within reach of the object on the cell.</summary>
    public void HandleInteractableFx(SceneObject effect)
    {
        _interactableFx = effect;
        effect.SetActive(false);
    }

    /// <summary>
    /// Whether the enemy is shown as a silhouette. If the cell was far ahead when the dungeon was built, this is always
    /// true, because the enemy's model was not loaded. The dungeon is built again after each battle.
    /// </summary>
    bool IsDarkUnitVisible
    {
        get
        {
            if (!_darkUnitObject || _labyrinthCell is not BattleLabyrinthCell battle)
                return false;

            bool isOutOfReach = !battle.IsNear && !battle.IsBossBattle;
            return isOutOfReach || battle.IsForceShowDarkUnit || !_isNeedLoadMainModel;
        }
    }

    void UpdateDarkUnit()
    {
        if (!_darkUnitObject)
            return;

        bool isVisible = IsDarkUnitVisible;
        bool isBeingRevealed = _darkUnitObject.ActiveSelf && !isVisible;
        if (!isBeingRevealed)
        {
            ShowDarkUnit(isVisible);
            return;
        }
        if (_isRevealing)
            return;

        // Reveals the enemy with an effect.
        _isRevealing = true;
        Clock.After(
            _timeBeforeSwitch,
            () =>
            {
                _isRevealing = false;
                ShowDarkUnit(IsDarkUnitVisible);
            },
            this
        );
        if (_darkFxObject)
            PlayEffect(_darkFxObject);
    }

    void ShowDarkUnit(bool isVisible)
    {
        _darkUnitObject.OrNull()?.SetActive(isVisible);
        _standObject.OrNull()?.SetActive(!isVisible);
        _unitObject.OrNull()?.SetActive(!isVisible);
    }

    // ---- the enemy ----

    /// <param name="trackMaterial">
    /// Lets the leader's torch light an object. If the flag is set, the object has materials of its own.
    /// </param>
    public void LoadEnemy(AsyncOperationList operationList, int enemyIndex, Action<SceneObject, bool> trackMaterial)
    {
        if (_labyrinthCell is not BattleLabyrinthCell battle || battle.Enemies is not { Count: > 0 } enemies)
            return;

        _trackMaterialDelegate = trackMaterial;
        _isNeedLoadMainModel = battle.DifferenceBetweenCurrent <= RevealedColumns || battle.IsBossBattle;
        Place(_darkUnitAsset.RuntimeKey, _enemiesContainer, OnDarkUnitLoaded);
        if (!_isNeedLoadMainModel)
            return;

        // The list itself waits for the objects that Place loads, even if one of them fails.
        _unitLoadCompleteDelegate = operationList.GetCompleteDelegate();
        var enemy = enemies[enemyIndex];
        _unitLoader = _modelLoader.GetModel(
            ModelType.LabyrinthMonster,
            enemy.AnimatorOverrideName,
            enemy.PartDatas,
            new(Transform.Position, Quaternion.Identity, Transform),
            loader => OnEnemyLoaded(loader, enemy),
            onError: OnEnemyFailed
        );
        Place(_darkUnitFxAsset.RuntimeKey, _enemyFxContainer, OnDarkFxLoaded);
        Place(battle.GetStandContentKey(), _enemyFxContainer, OnStandLoaded);

        void Place(string key, SceneObject container, Action<SceneObject> onLoad) =>
            operationList.RegisterDelegateWithInstantiate(
                key,
                container.Transform.Position,
                Quaternion.Identity,
                container.Transform,
                onLoad
            );
    }

    void OnEnemyLoaded(DummyLoader loader, EnemyHero enemy)
    {
        var unit = loader.DummyObject;
        unit.SetLayerRecursively(LayerNames.GetLayer(Layer));
        TrackMaterial(unit, useMaterialInstance: true);
        unit.Transform.LocalScale = new(enemy.LabyrinthScale);
        loader.RunWhenAnimated(() =>
        {
            if (IsAlive)
                ShowEnemy(unit);
        });
    }

    /// <summary>
    /// Shows a wooden figure if the enemy's model is missing, because the player can still fight this enemy.
    /// </summary>
    void OnEnemyFailed()
    {
        _unitLoader = null;
        if (!IsAlive)
            return;
        var task = ResourceManager.Instance.Instantiate(_placeholder, new(Transform));
        task.OnLoadComplete += _ =>
        {
            if (IsAlive && task.Handle.Result is { } figure)
            {
                figure.SetLayerRecursively(LayerNames.GetLayer(Layer));
                TrackMaterial(figure, useMaterialInstance: true);
                ShowEnemy(figure);
            }
            else
            {
                _unitLoadCompleteDelegate();
            }
        };
    }

    void TrackMaterial(SceneObject unit, bool useMaterialInstance) =>
        _trackMaterialDelegate?.Invoke(unit, useMaterialInstance);

    void ShowEnemy(SceneObject unit)
    {
        _unitObject = unit;
        unit.Transform.SetParent(_enemiesContainer.Transform, keepWorld: false);
        unit.Transform.Rotation = TowardsSquad;
        SetIdleOffset(unit);
        ShowDarkUnit(IsDarkUnitVisible);
        _unitLoadCompleteDelegate();
    }

    void OnDarkUnitLoaded(SceneObject unit)
    {
        _darkUnitObject = unit;
        unit.SetLayerRecursively(LayerNames.GetLayer(Layer));
        SetIdleOffset(unit);
        TrackMaterial(unit, useMaterialInstance: false);
        ShowDarkUnit(IsDarkUnitVisible);
    }

    void OnStandLoaded(SceneObject stand)
    {
        _standObject = stand;
        stand.SetLayerRecursively(LayerNames.GetLayer(Layer));
        stand.SetActive(!IsDarkUnitVisible);
    }

    void OnDarkFxLoaded(SceneObject effect)
    {
        _darkFxObject = effect;
        effect.SetLayerRecursively(LayerNames.GetLayer(Layer));
        effect.SetActive(false);
    }

    /// <summary>Lets the idle animations run out of step. Silhouettes have another name for the parameter.</summary>
    static void SetIdleOffset(SceneObject unit)
    {
        if (unit.GetComponentInChildren<Animator>() is not { } animator)
            return;
        float offset = Tools.Random.Range(0f, 1f);
        animator.SetFloat(IdleCycleOffset, offset);
        animator.SetFloat(AnimationConst.IDLE_OFFSET, offset);
    }
}
