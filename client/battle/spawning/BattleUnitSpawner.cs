namespace Korvo.Battle.UnitSpawn;

using Korvo.Battle.BattleUnit;
using Korvo.Battle.Messenger;
using Korvo.Battle.Weapon;
using Korvo.Battle.WorldSpace;
using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Content;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Logging;
using Korvo.Protocol;
using Korvo.Settings.Content;

/// <summary>
/// Creates units from the server's data, with their bodies and models. Also reports when all preloaded units are ready.
/// </summary>
public sealed class BattleUnitSpawner : IDisposable
{
    const float SecondsUntilUsed = 0.5f;

    readonly ServerBattleUnit.BattleUnitFactory _unitFactory;
    readonly BattleMessenger _battleMessenger;
    readonly WorldGrid _grid;
    readonly ModelLoader _modelLoader;
    readonly DummyPool _dummyPool;
    readonly ModelConstructor _modelConstructor;
    readonly SpecialReactiveProperty<ClientConfigs> _clientConfigs;
    readonly GameMessenger _gameMessenger;

    /// <summary>The preloaded models without a unit.</summary>
    readonly List<PreloadUnitData> _preloadedUnits = [];

    /// <summary>The preloaded models of the units on the field.</summary>
    readonly List<PreloadUnitData> _awaitedUnits = [];
    readonly List<DummyLoader> _loaders = [];
    bool _isGhostsCreated;
    bool _isSpawnStarted;

    public BattleUnitSpawner(
        ServerBattleUnit.BattleUnitFactory unitFactory,
        BattleMessenger battleMessenger,
        WorldGrid grid,
        ModelLoader modelLoader,
        DummyPool dummyPool,
        ModelConstructor modelConstructor,
        SpecialReactiveProperty<ClientConfigs> clientConfigs,
        GameMessenger gameMessenger
    )
    {
        _unitFactory = unitFactory;
        _battleMessenger = battleMessenger;
        _grid = grid;
        _modelLoader = modelLoader;
        _dummyPool = dummyPool;
        _modelConstructor = modelConstructor;
        _clientConfigs = clientConfigs;
        _gameMessenger = gameMessenger;
        dummyPool.OnInitialize += () => DummyPoolInitialized?.Invoke();
        gameMessenger.Subscribe<GhostPrepareCompleteSignal>(OnGhostsCreated);
    }

    public event Action DummyPoolInitialized;

    public void Dispose()
    {
        _gameMessenger.Unsubscribe<GhostPrepareCompleteSignal>(OnGhostsCreated);
        foreach (var loader in _loaders)
            loader.ReleaseModel();
    }

    // ---- preloading ----

    public void PreloadMonsterUnit(string visualId)
    {
        if (FindMonsterModel(visualId) is { } look)
            PreloadUnit(visualId, look.AnimatorOverrideName, look.Model);
    }

    public void PreloadUnit(string visualId, string animatorOverrideName, string model)
    {
        var data = new PreloadUnitData { UnitId = visualId };
        _preloadedUnits.Add(data);
        _dummyPool.GetDummy(body =>
        {
            data.DummyObject = body.Object;
            data.OnDummyLoaded?.Invoke(body.Object);
            LoadModel(body.Object, animatorOverrideName, model, loader => OnModelPreloaded(data, loader));
        });
    }

    void OnModelPreloaded(PreloadUnitData data, DummyLoader loader)
    {
        data.ModelLoader = loader;
        // Keeps bodies that are not on the field inactive, because most preloaded heroes are never used.
        data.DummyObject.SetActive(data.IsAwaited);

        // A ghost must exist before its hero is reported as loaded, because it then takes over his model.
        if (!_isGhostsCreated)
        {
            data.State = PreloadState.WaitingForGhosts;
            return;
        }

        SetLoaded(data);
        CheckLoadingComplete();
    }

    /// <summary>
    /// Finds a preloaded model and removes it from the list, because each model can be used by only one unit. Its look is
    /// enough to find it: the player's heroes all look different, and models are only preloaded for battles against
    /// enemies without gear.
    /// </summary>
    public bool TryGetPreloadData(string visualId, out PreloadUnitData data)
    {
        data = _preloadedUnits.Find(x => x.UnitId == visualId);
        return _preloadedUnits.Remove(data);
    }

    /// <summary>
    /// Reports to the loading screen if the preloaded models are ready, but not before the first unit has appeared. Other
    /// models are not waited for. Later reports have no effect.
    /// </summary>
    public void CheckLoadingComplete()
    {
        if (!_isSpawnStarted)
            return;

        // The loading screen stays until the units on the field have been there for a moment.
        bool areUnitsReady = _awaitedUnits.TrueForAll(data => data.IsUsed);
        bool areOthersLoaded = _preloadedUnits.TrueForAll(data => data.IsLoaded);
        if (areUnitsReady && areOthersLoaded)
            _gameMessenger.RaiseEvent(new PreloadUnitsCompleteSignal());
    }

    /// <summary>Closes the loading screen if it is still waiting for units.</summary>
    public void StopWaitingForUnits() => _gameMessenger.RaiseEvent(new NoUnitsToLoadSignal());

    void OnGhostsCreated(GhostPrepareCompleteSignal signal)
    {
        _isGhostsCreated = true;
        foreach (var data in _preloadedUnits.Concat(_awaitedUnits).Where(data => data.IsWaitForGhosts).ToArray())
            SetLoaded(data);
        CheckLoadingComplete();
    }

    static void SetLoaded(PreloadUnitData data)
    {
        data.State = PreloadState.Loaded;
        data.OnLoaded?.Invoke();
    }

    // ---- creating units ----

    public void SpawnUnit(
        BattleEntity entity,
        GridPosition cell,
        int teamId,
        BattleTeamEnum teamSide,
        bool initialSpawn
    )
    {
        if (entity == null)
            return;

        _isSpawnStarted = true;
        var look = entity.IsMonster ? FindMonsterModel(entity.VisualId) : FindHeroModel(entity);
        if (look != null)
        {
            bool hasSpawnEffects = !initialSpawn || look.Unit is { IsInitialSpawnEffect: true };
            var effects = hasSpawnEffects ? look.Unit?.SpawnEffects : null;
            if (TryGetPreloadData(entity.VisualId, out var data))
                SpawnPreloaded(data, Create, effects);
            else
                _dummyPool.GetDummy(body => SpawnWithoutPreload(Create(body.Object), look, effects));
        }
        CheckLoadingComplete();

        IBattleUnit Create(SceneObject body)
        {
            body.SetActive(true);
            var unit = _unitFactory.Create(
                body,
                _grid.GetCellWorldPosition(cell),
                teamId,
                teamSide,
                entity,
                look.Unit?.DeathEffects ?? []
            );
            unit.Name = look.Name;
            _battleMessenger.RaiseEvent(new BattleUnitSpawnedSignal(unit));
            return unit;
        }
    }

    void SpawnPreloaded(PreloadUnitData data, Func<SceneObject, IBattleUnit> create, ContentReference[] effects)
    {
        _awaitedUnits.Add(data);
        data.IsAwaited = true;

        if (data.DummyObject)
            data.ServerUnit = create(data.DummyObject);
        else
            data.OnDummyLoaded += body => data.ServerUnit = create(body);

        if (data.IsLoaded)
            Complete();
        else
            data.OnLoaded += Complete;

        void Complete()
        {
            RaiseVisualCreated(data.ServerUnit);
            _battleMessenger.RaiseEvent(
                new BattleUnitSpawnedCompleteSignal(data.ServerUnit, effects, data.ModelLoader)
            );
            Clock.After(
                SecondsUntilUsed,
                () =>
                {
                    data.State = PreloadState.Used;
                    CheckLoadingComplete();
                },
                owner: _dummyPool
            );
        }
    }

    void SpawnWithoutPreload(IBattleUnit unit, UnitModel look, ContentReference[] effects)
    {
        RaiseVisualCreated(unit);
        LoadModel(
            unit.BodyNode.Object,
            look.AnimatorOverrideName,
            look.Model,
            loader => _battleMessenger.RaiseEvent(new BattleUnitSpawnedCompleteSignal(unit, effects, loader))
        );
    }

    void RaiseVisualCreated(IBattleUnit unit) =>
        _battleMessenger.RaiseEvent(
            new NewBattleUnitVisualSignal(unit.Uid, unit.BodyNode.GetComponent<IUnitWorldPoints>())
        );

    void LoadModel(SceneObject body, string animatorOverrideName, string model, Action<DummyLoader> onLoaded)
    {
        var loading = _modelLoader.AddModelToDummy(
            body,
            animatorOverrideName,
            model,
            loader =>
            {
                CopyWeaponSettings(body);
                body.SetLayerRecursively(LayerNames.GetLayer(LayersConst.BATTLE_UNIT_LAYER));
                onLoaded(loader);
            }
        );
        _loaders.Add(loading);

        // Stops loading the model if the unit leaves the field first. Otherwise the model would appear on the next unit
        // in this body.
        var pooledBody = body.GetComponent<IPoolReady>();
        pooledBody.ReturnToPoolSignal += Abandon;

        void Abandon(IPoolReady returned)
        {
            pooledBody.ReturnToPoolSignal -= Abandon;
            loading.ReleaseModel();
            _loaders.Remove(loading);
            bool wasAwaited = _awaitedUnits.RemoveAll(data => data.DummyObject == body) > 0;
            if (wasAwaited)
                CheckLoadingComplete(); // It may have been the last one that was still loading.
        }
    }

    /// <summary>
    /// Copies the settings of the model's weapon to the weapon component of the body, because attacks use only that
    /// one.
    /// </summary>
    static void CopyWeaponSettings(SceneObject body)
    {
        var own = body.GetComponent<UnitWeapon>();
        var held = body.GetComponentsInChildren<UnitWeapon>().LastOrDefault(weapon => weapon != own);
        if (held == null)
            return;

        own.CopyFromOther(held);
        body.GetComponent<ParentModelData>()
            .UpdatePoint(UnitsBonesName.PROJECTILE_START_POINT, held.ProjectileStartPoint);
    }

    UnitModel FindMonsterModel(string visualId)
    {
        if (!_modelConstructor.GetUnitModelString(visualId, out string model, out _, lod: 0))
            return null;
        _clientConfigs.Value.Units.TryGetUnit(visualId, out var unit);
        return new(model, unit?.AnimatorOverrideName ?? "", unit?.Name ?? "", unit);
    }

    UnitModel FindHeroModel(BattleEntity entity)
    {
        if (_clientConfigs.Value.Characters.GetCharacter(entity.VisualId) is { } hero)
        {
            string model = _modelConstructor.GetUnitBattleModelString(entity.VisualItemsData, out _, hero);
            return new(model, AnimationConst.GetAnimForWoman(hero.IsWoman), hero.GetName(), Unit: null);
        }
        VantorLog.LogError(LogCategory.BATTLE, $"Character with visual id {entity.VisualId} not found");
        return null;
    }

    /// <param name="Unit">Null for a hero.</param>
    sealed record UnitModel(string Model, string AnimatorOverrideName, string Name, UnitConfig Unit);
}
