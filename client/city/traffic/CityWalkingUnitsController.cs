namespace Korvo.CityTraffic;

using System.Numerics;
using Citizens;
using Korvo.App;
using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Content;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Extensions;
using Korvo.Game.Controllers;
using Korvo.Game.Player;
using Korvo.Logging;
using Korvo.Protocol;
using Korvo.Settings.Content;
using Korvo.Settings.Models;
using Korvo.UI;

/// <summary>
/// Manages the people who walk in the streets. Loads the street network for the town's level, creates a unit for each
/// citizen, and moves all of them.
/// </summary>
public sealed class CityWalkingUnitsController : Component
{
    const string TERRAIN_TYPE = HousesConst.TERRAIN_HOUSE;

    /// <summary>A courier slows down if another courier is in front and closer than this, in metres.</summary>
    const float MinCourierDistance = 10;

    [Authored]
    Settings _settings = new();

    readonly List<WalkingUnit> _walkingUnits = [];
    UnitsSpawner _unitsSpawner;
    TextAsset _currentLoadedData;
    bool _isSubscribedToTerrainLevelChanged;
    bool _isPaused;
    bool _coldStart = true;
    Player _player;
    ClientSettingsController _clientSettingsController;
    CitizensStorage _citizensStorage;
    UIMessenger _uiMessenger;
    SpecialReactiveProperty<ClientConfigs> _clientConfigs;
    SpecialReactiveProperty<AnimatorLinkSettings> _animatorSetting;

    public IReadOnlyList<WalkingUnit> Walkers => _walkingUnits;

    /// <summary>True while no streets are visible. Then, all units stop.</summary>
    public bool IsPaused => _isPaused;

    /// <summary>Null until the first street network has been loaded.</summary>
    public Map WaypointsMap { get; private set; }

    [Inject]
    void Construct(
        Player player,
        ClientSettingsController settings,
        GameMessenger gameMessenger,
        ModelConstructor modelConstructor,
        SpecialReactiveProperty<ClientConfigs> clientConfigs,
        SpecialReactiveProperty<AnimatorLinkSettings> animatorSetting,
        CitizensStorage citizensStorage,
        UIMessenger uiMessenger,
        SpecialReactiveProperty<ModelSettings> modelSettings
    )
    {
        _player = player;
        _clientSettingsController = settings;
        _clientConfigs = clientConfigs;
        _animatorSetting = animatorSetting;
        _citizensStorage = citizensStorage;
        _uiMessenger = uiMessenger;
        _unitsSpawner = new(
            _walkingUnits,
            _settings.RandomSpawnTime,
            modelConstructor,
            clientConfigs,
            player,
            Transform,
            modelSettings
        );
        // Also calls the handler now, which needs the spawner.
        settings.SubscribeOnSettings(ClientSettingType.GraphicsLevel, GraphicChanged);
        TrySubscribeOnTerrainLevelChanged();
        gameMessenger.Subscribe<PlayerDataUpdateSignal>(PlayerDataUpdated).AddTo(Object);
        citizensStorage.OnCitizensUpdate += OnCitizensUpdate;
    }

    protected override void Started() => Channel.AddHandler<EnterNodeMessage>(OnEnterNodeMessageReceive);

    protected override void Destroyed() => Channel.RemoveHandler<EnterNodeMessage>(OnEnterNodeMessageReceive);

    protected override void LetGo()
    {
        _clientSettingsController?.UnsubscribeOnSettings(GraphicChanged);
        _citizensStorage?.OnCitizensUpdate -= OnCitizensUpdate;
        _unitsSpawner?.DestroyAllUnits();
    }

    public void Play() => _isPaused = false;

    public void Pause() => _isPaused = true;

    public void DestroyAllUnits() => _unitsSpawner.DestroyAllUnits();

    public void CreateUnit(bool loadImmediately, Action<DummyLoader> onLoadingComplete = null) =>
        _unitsSpawner.CreateUnit(loadImmediately, onLoadingComplete);

    /// <summary>
    /// Starts and stops the units when the screen changes. They start when a screen that shows the streets begins to
    /// open. They stop when a screen that hides the streets has opened.
    /// </summary>
    void OnEnterNodeMessageReceive(EnterNodeMessage message)
    {
        if (!message.IsScreenNode)
            return;

        bool showsStreets = message.Node.IsNeedMoveCityTraffic;
        bool isOpening = message.isStarted;
        if (isOpening && showsStreets)
            Play();
        else if (!isOpening && !showsStreets)
            Pause();
    }

    void GraphicChanged(ClientSettingType settingType, SettingsValue value)
    {
        if (settingType != ClientSettingType.GraphicsLevel) // The handler receives all changes.
            return;
        int maxUnits = value.IntValue switch
        {
            0 or 1 => 0,
            2 => 3,
            _ => 5,
        };
        _unitsSpawner.SetMaxUnits(maxUnits);
    }

    void PlayerDataUpdated(PlayerDataUpdateSignal signal)
    {
        UpdateUnitsEquip();
        TrySubscribeOnTerrainLevelChanged();
    }

    void UpdateUnitsEquip()
    {
        foreach (var hero in _player.UnitStorage.BattleUnits.OfType<PlayerUnit>())
        {
            var unit = _walkingUnits.Find(unit => unit.UnitId == hero.Id);
            if (unit == null || unit.IsDestroyed)
                continue;

            var model = unit.ModelController;
            if (!model.VisualEquals(hero.HeroVisual))
                model.UpdateVisual(hero.IsWoman, hero.HeroVisual, hero.GetVisualWithoutWeapon());
        }
    }

    // ---- the streets ----

    void TrySubscribeOnTerrainLevelChanged()
    {
        if (_isSubscribedToTerrainLevelChanged)
            return;
        var terrain = _player.Houses.GetHouseByType(TERRAIN_TYPE);
        if (terrain == null)
            return;

        _isSubscribedToTerrainLevelChanged = true;
        terrain.Level.Subscribe(TerrainLevelChanged).AddTo(Object);
    }

    void TerrainLevelChanged(int level) =>
        _settings.GetWaypointsData(
            level,
            _clientConfigs.Value.CityConfig.GetCurrentStyle()?.WalkingWaypoints ?? [],
            Load
        );

    void Load(ResourceTask<TextAsset> task)
    {
        var file = task.Handle.Result;
        task.Release(); // The text can still be read.
        // Compares names instead of objects, because the same file becomes another object when it is loaded again.
        if (!IsAlive || file == null || file.Name == _currentLoadedData?.Name)
            return;
        try
        {
            WaypointsMap = new(Json.Read<WaypointsData>(file.Text).GenerateGraph());
        }
        catch (Exception e)
        {
            VantorLog.LogError(
                LogCategory.RESOURCE_SYSTEM,
                $"The waypoints {file.Name} could not be read: {e.Message}"
            );
            return;
        }

        _unitsSpawner.SetMap(WaypointsMap); // Also removes all units, so the next line creates the citizens again.
        OnCitizensUpdate();
        _currentLoadedData = file;
        _uiMessenger.Raise(UIEvents.UIEventsName.CITIZENS_UPDATED);
    }

    void OnCitizensUpdate()
    {
        if (WaypointsMap == null)
            return;

        var citizens = _citizensStorage.Citizens;
        foreach (var citizen in citizens.Where(citizen => !_walkingUnits.Exists(unit => unit.UnitId == citizen.Id)))
            _unitsSpawner.CreateUnit(
                citizen,
                loaded =>
                {
                    citizen.SetModel(loaded.DummyObject);
                    _uiMessenger.Raise(UIEvents.UIEventsName.CITIZENS_UPDATED);
                }
            );

        var removedUnits = _walkingUnits.FindAll(unit =>
            unit.Type == WalkingUnitType.Citizen && !citizens.Exists(citizen => citizen.Id == unit.UnitId)
        );
        foreach (var unit in removedUnits)
        {
            unit.Destroy();
            _walkingUnits.Remove(unit);
        }
    }

    // ---- walking ----

    protected override void Frame()
    {
        if (WaypointsMap == null || _isPaused)
            return;
        bool isGuidedTutorial = _player.AccountInfo.TutorialStep.Value is TutorialType.PreHard or TutorialType.Hard;
        if (isGuidedTutorial)
            return;

        if (_coldStart)
            ColdStart();
        _coldStart = false;

        _unitsSpawner.Update(Clock.Delta, loadingModelsImmediately: true);
        MoveUnits(Clock.Delta, inBackGround: false);
    }

    /// <summary>Simulates some time in advance, so that the streets are not empty when the town opens.</summary>
    void ColdStart()
    {
        CreateUnit(loadImmediately: false); // At least one passer-by, whatever the graphics settings allow.
        TimeSkip(GameRandom.Range(50, 100), precisionInSecs: 1);
        foreach (var unit in _walkingUnits.Where(unit => !unit.IsDestroyed))
        {
            var onGraph = unit.UnitOnGraph;
            onGraph.SmoothPosition = onGraph.Position; // Back to the street (see UnitOnGraph.TryAddDistance).
            UnitsSpawner.Place(unit.Root.Transform, onGraph.Position, onGraph.SmoothDir);
            // The town has just opened, so the settings for the animations may still be loading.
            _animatorSetting
                .Subscribe(settings =>
                {
                    if (settings != null && !unit.IsDestroyed)
                        unit.ModelController.Load();
                })
                .AddTo(unit.Root);
        }
    }

    void TimeSkip(float skipSeconds, float precisionInSecs)
    {
        for (float skipped = 0; skipped < skipSeconds; skipped += precisionInSecs)
        {
            _unitsSpawner.Update(precisionInSecs, loadingModelsImmediately: false);
            MoveUnits(precisionInSecs, inBackGround: true);
        }
    }

    void MoveUnits(float timeElapsed, bool inBackGround)
    {
        for (int i = 0; i < _walkingUnits.Count; i++)
        {
            var unit = _walkingUnits[i];
            if (unit.IsDestroyed)
            {
                _walkingUnits.RemoveAt(i--);
                continue;
            }
            if (unit.IsCourier)
                SlowDownBehindCouriers(unit);
            unit.UnitOnGraph.GraphMover.Move(timeElapsed, inBackGround);
        }
    }

    /// <summary>Keeps couriers apart who walk the same way. At present, there is only one.</summary>
    void SlowDownBehindCouriers(WalkingUnit courier)
    {
        var own = courier.UnitOnGraph;
        float share = 1;
        foreach (var other in _walkingUnits)
        {
            var offset = other.UnitOnGraph.SmoothPosition - own.SmoothPosition;
            bool isAhead =
                Vector3.Dot(own.SmoothDir, other.UnitOnGraph.SmoothDir) >= 0.5f
                && Vector3.Dot(own.SmoothDir, offset) >= 0;
            if (other != courier && other.IsCourier && isAhead)
                share = Math.Min(share, offset.LengthSquared() / (MinCourierDistance * MinCourierDistance));
        }
        if (share != own.SpeedMultiplier)
            courier.SetSpeedMultiplier(share);
    }
}
