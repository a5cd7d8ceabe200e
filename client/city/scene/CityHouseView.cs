namespace KorvoGame.CityScene;

using System.Numerics;
using Korvo;
using Korvo.Const;
using Korvo.Core.Content;
using Korvo.Engine;
using Korvo.Extensions;
using Korvo.Game.City;
using Korvo.Game.Controllers;
using Korvo.Game.Player;
using Korvo.GOHelpers;
using Korvo.UI;

/// <summary>
/// The root component of a building's model. Sets the materials of the city's style, and replaces the model by that of
/// the next level.
/// </summary>
public class CityHouseView : Component
{
    [Authored("fader"), Optional]
    StencilFaderData _faderData;

    [Authored("fx"), Optional]
    BuildingFx _buildingFx;

    [Authored("styles")]
    public List<BuildingStyleData> MaterialsData = [];

    bool _isMaterialsUpdated;
    Action _onMaterialsUpdated;
    IStencilFaderController _stencilFaderController;
    CacheDataController _cacheDataController;

    // The replacement of this model by that of the next level, once it has started.
    CityHouse _cityHouse;
    CreatedBuildingData _oldBuildingData;
    CityHouseView _newHouseScript;
    Action<CreatedBuildingData> _onUpgradeAnimationComplete;

    protected override void Created()
    {
        if (_faderData)
            _faderData.OnFadeActionApply += OnFade;
    }

    protected override void Destroyed()
    {
        if (_faderData is not null) // It is part of the model, so it has been destroyed, too.
            _faderData.OnFadeActionApply -= OnFade;
    }

    void OnFade(bool isSelected) => _buildingFx.OrNull()?.UpdateSelectedLayer(isSelected);

    // CityView sets these services. They cannot be injected, because buildings are in the scene with the scenery, where
    // those of the town are not available.
    public void SetStencilController(IStencilFaderController controller) => _stencilFaderController = controller;

    public void SetCacheController(CacheDataController controller) => _cacheDataController = controller;

    // ---- style ----

    /// <summary>
    /// Sets the materials for a style. They all change at once, when the last one has been loaded. Renderers with an
    /// empty list for this style are hidden; those without a list keep their materials.
    /// </summary>
    public void SetCurrentStyle(string styleId)
    {
        List<(Renderer Renderer, Material[] Materials)> results = [];
        var loads = new AsyncOperationList();
        loads.SetCompleteDelegate(Apply);
        foreach (var part in MaterialsData)
        {
            if (part.BuildingMaterialsData.Find(data => data.StyleName == styleId)?.Materials is not { } addresses)
                continue;
            if (addresses.Count == 0)
            {
                part.Renderer.Object.SetActive(false);
                continue;
            }

            var materials = new Material[addresses.Count];
            results.Add((part.Renderer, materials));
            foreach (var (slot, address) in addresses.Index())
                loads.RegisterDelegate(
                    ResourceManager.Instance.Load<Material>(address).AddTo(Object),
                    task => materials[slot] = task.Handle.Result
                );
        }
        loads.CanFinish();

        void Apply()
        {
            if (!IsAlive)
                return;
            foreach (var (renderer, materials) in results)
                renderer.SharedMaterials = materials;
            _isMaterialsUpdated = true;
            _onMaterialsUpdated?.Invoke();
            _onMaterialsUpdated = null;
        }
    }

    /// <summary>Calls the action when the materials for the style are set, or at once if they are.</summary>
    public void ExecuteIfMaterialsUpdated(Action action)
    {
        if (_isMaterialsUpdated)
            action();
        else
            _onMaterialsUpdated += action;
    }

    public void EnableSnow(Texture texture, Vector2 offset, Vector2 tiling, float value, Color color)
    {
        if (_buildingFx)
            ExecuteIfMaterialsUpdated(() => _buildingFx.EnableSnow(texture, offset, tiling, value, color));
    }

    // ---- upgrades ----

    public bool IsBuildingAnimationExist() => _buildingFx;

    public void PlayStartUpgradeAnimation() => _buildingFx.OrNull()?.PlayStartUpgradeAnimation();

    public void InstantShowScafolds() => _buildingFx.OrNull()?.InstantShowScafolds();

    /// <summary>
    /// Plays the end of an upgrade. Called on the model of the old level. Afterwards, the callback destroys this model.
    /// </summary>
    public void PlayFinishUpgradeAnimation(
        CityHouse cityHouse,
        CreatedBuildingData oldBuildingData,
        CityHouseView newHouseScript,
        Action<CreatedBuildingData> onUpgradeAnimationComplete
    )
    {
        _cityHouse = cityHouse;
        _oldBuildingData = oldBuildingData;
        _newHouseScript = newHouseScript;
        _onUpgradeAnimationComplete = onUpgradeAnimationComplete;
        if (!_buildingFx)
        {
            CompleteUpgradeAnimationEvent();
            return;
        }

        SetBothFadeStatuses(isControlledFromAnimation: true);
        _buildingFx.PlayFinishUpgradeAnimation(
            newHouseScript.Object,
            ApplyFaderToNewBuilding,
            CompleteUpgradeAnimationEvent
        );
    }

    /// <summary>If the building is selected, moves the new model in front of the fader, like the old one.</summary>
    public void ApplyFaderToNewBuilding()
    {
        if (!_newHouseScript || !_stencilFaderController.IsFaderActive)
            return;
        var selectedHouse = _cacheDataController.GetData<CityHouse>(UIConst.SELECTED_HOUSE_CACHE_NAME);
        if (selectedHouse?.Type != _cityHouse.Type)
            return;

        _stencilFaderController.ShowFader(_newHouseScript.Object);
        // Also moves the particles of the old building in front of the fader, because they are still visible.
        _buildingFx.UpdateSelectedLayer(isNeedApplyFaderLayer: true);
    }

    public void CompleteUpgradeAnimationEvent()
    {
        SetBothFadeStatuses(isControlledFromAnimation: false);
        _onUpgradeAnimationComplete?.Invoke(_oldBuildingData);
    }

    // ---- for events in the model's clips ----

    /// <summary>If true, <see cref="ApplyFadeLayer"/> does nothing.</summary>
    bool _isFadeProcessControlledFromAnimation;

    public void SetFadeStatus(bool isControlledFromAnimation) =>
        _isFadeProcessControlledFromAnimation = isControlledFromAnimation;

    void SetBothFadeStatuses(bool isControlledFromAnimation)
    {
        SetFadeStatus(isControlledFromAnimation);
        _newHouseScript.OrNull()?.SetFadeStatus(isControlledFromAnimation);
    }

    /// <summary>Moves the building in front of the fader.</summary>
    [Unused]
    public void ApplyFadeLayer()
    {
        if (!_isFadeProcessControlledFromAnimation)
            _stencilFaderController.ShowFader(Object);
    }
}
