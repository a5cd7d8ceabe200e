namespace KorvoGame.CityScene;

using System.Numerics;
using Korvo.Core;
using Korvo.Core.Content;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Extensions;
using Korvo.Game.City;
using Korvo.Game.Controllers;
using Korvo.Game.Player;
using Korvo.Logging;
using Korvo.Settings.Content;
using Korvo.UI;

/// <summary>Loads the models of the city's buildings, and replaces them when a building has changed.</summary>
public sealed class CityView(
    CityPivotsData cityPivotsData,
    IStencilFaderController stencilFaderController,
    CacheDataController cacheDataController,
    GameMessenger gameMessenger
)
{
    const string HOUSE_GHOST = "House_Ghost";

    readonly Dictionary<string, CreatedBuildingData> _createdHouses = [];

    /// <summary>
    /// The address of the last requested model, by the building's type. The model may still be loading.
    /// </summary>
    readonly Dictionary<string, string> _requestedKeys = [];

    /// <summary>The models in the city, by the type of the building.</summary>
    public IReadOnlyDictionary<string, CreatedBuildingData> CreatedHouses => _createdHouses;

    /// <summary>Returns null if the building has no model.</summary>
    public CityHouseView GetHouseView(string houseType) =>
        _createdHouses.GetValueOrDefault(houseType ?? "")?.BuildingScript.OrNull();

    /// <summary>Loads the model of a building, unless the same model has been requested before.</summary>
    /// <param name="onHouseSpawned">
    /// Called when the attempt has ended, even if it has failed, but not if the building has no pivot or no model.
    /// </param>
    public void SpawnHouse(CityHouse house, CityStyle currentCityStyle, Action onHouseSpawned = null)
    {
        var pivot = cityPivotsData.OrNull()?.PivotsData.GetValueOrDefault(house.VisualPivotPoint);
        if (!pivot)
        {
            VantorLog.LogError(LogCategory.UI, $"House pivot with name {house.VisualPivotPoint} not found!");
            return;
        }
        string key = house.VisualPref?.RuntimeKey;
        if (string.IsNullOrEmpty(key))
        {
            VantorLog.LogError(
                LogCategory.HARDWARE,
                $"Cannot find VisualPref for: {house.Type} lvl {house.Level.Value}"
            );
            return;
        }
        if (_requestedKeys.GetValueOrDefault(house.Type) == key)
        {
            onHouseSpawned?.Invoke();
            return;
        }

        _requestedKeys[house.Type] = key;
        // Shows a placeholder if the first model of the building must be downloaded.
        if (!_createdHouses.ContainsKey(house.Type) && ResourceManager.Instance.GetSize(key).Size > 0)
            SpawnHouseGhost(house.Type, pivot.Transform);
        var loading = ResourceManager.Instance.Instantiate(key, new(pivot.Transform, usesWorldSpace: true));
        loading.AddToSelf().OnLoadComplete += OnLoaded;
        if (house.Level.Value >= 1 && !house.BuildingSoundEvent.IsNull)
            gameMessenger.RaiseEvent(new SetBuildingAudioSignal(house, pivot.Transform));

        void OnLoaded(ResourceTask<SceneObject> task)
        {
            bool isWanted = _requestedKeys.GetValueOrDefault(house.Type) == key;
            if (task.Handle.Result && pivot && isWanted)
            {
                Place(house, currentCityStyle, task, key);
            }
            else
            {
                task.Release();
                if (isWanted)
                    _requestedKeys.Remove(house.Type); // Allows another attempt with the next state.
            }
            onHouseSpawned?.Invoke();
        }
    }

    public void PlayStartUpgrade(string houseType) => GetHouseView(houseType)?.PlayStartUpgradeAnimation();

    void SpawnHouseGhost(string houseType, Transform parent) =>
        ResourceManager.Instance.Instantiate(HOUSE_GHOST, new(parent)).AddToSelf().OnLoadComplete += task =>
        {
            var ghost = task.Handle.Result;
            // The model may have been loaded before the placeholder, which is then not needed.
            bool isAdded =
                ghost && _createdHouses.TryAdd(houseType, new(task, HOUSE_GHOST, ghost.GetComponent<CityHouseView>()));
            if (!isAdded)
                task.Release();
        };

    void Place(CityHouse house, CityStyle style, ResourceTask<SceneObject> task, string key)
    {
        var building = task.Handle.Result;
        building.Transform.Position = Vector3.Zero; // The parts of the model already have their place in the town.
        var view = building.GetComponent<CityHouseView>();
        if (view)
            InitializeView(view, style);
        else
            VantorLog.LogError(LogCategory.UI, $"null city view {building.Name}");

        var old = _createdHouses.GetValueOrDefault(house.Type);
        _createdHouses[house.Type] = new(task, key, view);
        bool isUpgrading = house.Status == CityHouse.UpgradeStatus.Upgrading;
        if (isUpgrading)
            view.OrNull()?.InstantShowScafolds();
        if (old == null)
            return;

        if (!isUpgrading && view && old.BuildingScript && old.BuildingScript.IsBuildingAnimationExist())
            old.BuildingScript.PlayFinishUpgradeAnimation(house, old, view, OnUpgradeAnimationComplete);
        else
            OnUpgradeAnimationComplete(old);
    }

    void InitializeView(CityHouseView view, CityStyle style)
    {
        view.SetStencilController(stencilFaderController);
        view.SetCacheController(cacheDataController);
        view.SetCurrentStyle(style?.StyleId);
        if (style is { ApplyWinterModifications: true })
            TurnOnSnow(view, style);
    }

    public static void TurnOnSnow(CityHouseView view, CityStyle style) =>
        ResourceManager.Instance.Load<Sprite>(style.SnowTexture).AddTo(view.Object).OnLoadComplete += task =>
        {
            if (view && task.Handle.Result is { } snow)
                view.EnableSnow(snow, style.TextureOffset, style.TextureTiling, style.SnowValue, style.SnowColor);
        };

    /// <summary>Destroys the old model, after its animation or without one.</summary>
    static void OnUpgradeAnimationComplete(CreatedBuildingData oldBuilding) => oldBuilding.LoadingTask.Release();
}

/// <summary>The model of a building in the scene.</summary>
/// <param name="LoadingTask">The task that has loaded the model. Releasing it destroys the model.</param>
/// <param name="VisualId">The address of the model.</param>
public sealed record CreatedBuildingData(
    ResourceTask<SceneObject> LoadingTask,
    string VisualId,
    CityHouseView BuildingScript
);
