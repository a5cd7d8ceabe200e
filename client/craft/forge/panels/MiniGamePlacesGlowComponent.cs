namespace Korvo.MiniGame;

using Korvo.Const;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Settings.Content;
using Korvo.UI;

/// <summary>The objects that highlight a place.</summary>
public sealed class MiniGameGlowPlaces
{
    [Authored]
    public Place Place;

    [Authored("glow")]
    public SceneObject GlowObject;

    [Authored("hover")]
    public SceneObject HoverObject;
}

/// <summary>
/// Highlights the place for the current step, and outlines the items that should be moved. The player can disable these
/// hints. In the configuration, a stage is called a state, and its steps are called parts.
/// </summary>
public sealed class MiniGamePlacesGlowComponent : Component
{
    [Authored("places")]
    List<MiniGameGlowPlaces> GlowPlaces = [];
    List<MiniGameVisualState> _currentStages = [];

    /// <summary>The current stage; null if there is none.</summary>
    MiniGameVisualState _currentState;
    MiniGameGlowPlaces _currentPlace;
    MiniGameService _miniGameService;
    SpecialReactiveProperty<ClientConfigs> _clientConfig;
    CacheDataController _cacheDataController;
    CurrentProgress _currentProgress;
    readonly List<DraggedItem> _glowedItems = [];
    IDisposable _disposable;

    [Inject]
    void Construct(
        MiniGameService miniGameService,
        SpecialReactiveProperty<ClientConfigs> clientConfig,
        CacheDataController cacheDataController
    )
    {
        _miniGameService = miniGameService;
        _clientConfig = clientConfig;
        _cacheDataController = cacheDataController;
        _disposable = miniGameService.IsShowHints.OnlySubscribe(ShowHints);
    }

    protected override void LetGo() => _disposable?.Dispose();

    /// <summary>Resets the hints at the start of a run.</summary>
    public void InitProgress()
    {
        _currentProgress = CurrentProgress.None;
        _currentState = null;
        _glowedItems.Clear();
        SetCurrentPlace(null);
        UpdateGlow(PlaceType.None, show: false);

        var recipe = _cacheDataController.GetData<CraftItem>(UIConst.CRAFT_SELECTED_RECIPE_CACHE_NAME);
        InitStages(_clientConfig.Value.GetStages(recipe));
    }

    public void InitStages(List<MiniGameVisualState> stages) => _currentStages = stages;

    /// <summary>Shows the hints for the current step. Called in each frame.</summary>
    public void UpdateProgress(CurrentProgress progress)
    {
        bool isSameStep = progress.Name == _currentProgress.Name && progress.PartIndex == _currentProgress.PartIndex;
        if (isSameStep)
            return;

        int stage = GetStageIndex(progress.Name);
        progress = progress.WithOverallProgress(stage, _currentStages.Count);
        if (!IsNextStep(progress))
            return;

        _currentProgress = progress;
        _currentState = _currentStages.ElementAtOrDefault(stage);
        SetCurrentPlace(FindCurrentPlace());
        ShowHints(IsShowHints);
    }

    /// <summary>Whether the hints go on to this step, and do not stay at the last one.</summary>
    bool IsNextStep(CurrentProgress progress)
    {
        // This can also lead back: an item that has cooled during the forging must be heated again.
        if (progress.PartIndex != _currentProgress.PartIndex)
            return true;

        // If the hot item cools on its way to the anvil, "Heating" is reported again. The player should still go on.
        bool isFirstReport = _currentProgress.Name == "";
        return isFirstReport || progress.OverallProgressValue > _currentProgress.OverallProgressValue;
    }

    bool IsShowHints => _miniGameService.IsShowHints.Value;

    /// <summary>Returns -1 if the recipe has no such stage.</summary>
    int GetStageIndex(string name)
    {
        // Not FindIndex, because the lambda could allocate an object in each frame.
        for (int i = 0; i < _currentStages.Count; i++)
            if (_currentStages[i].State == name)
                return i;
        return -1;
    }

    /// <summary>Null if the current stage has no such step.</summary>
    StatePart CurrentStep => _currentState?.StatePart.ElementAtOrDefault(_currentProgress.PartIndex);

    MiniGameGlowPlaces FindCurrentPlace()
    {
        var type = CurrentStep?.PlaceToGlow;
        return GlowPlaces.Find(glow => glow.Place.Type == type);
    }

    void SetCurrentPlace(MiniGameGlowPlaces place)
    {
        if (_currentPlace != null)
        {
            _currentPlace.Place.OnHoverEnter -= OnHoverEnter;
            _currentPlace.Place.OnHoverExit -= OnHoverExit;
        }
        _currentPlace = place;
        if (place == null)
            return;
        place.Place.OnHoverEnter += OnHoverEnter;
        place.Place.OnHoverExit += OnHoverExit;
    }

    void ShowHints(bool show)
    {
        UpdateGlow(CurrentStep?.PlaceToGlow ?? PlaceType.None, show);
        UpdateResourceInstructions(show);
    }

    void UpdateGlow(PlaceType placeType, bool show)
    {
        foreach (var place in GlowPlaces)
        {
            place.GlowObject.SetActive(show && place.Place.Type == placeType);
            place.HoverObject.SetActive(false);
        }
    }

    void UpdateResourceInstructions(bool show)
    {
        foreach (var item in _glowedItems)
        {
            if (item)
                item.DisableGlow();
        }
        _glowedItems.Clear();

        var step = CurrentStep;
        if (!show || step == null)
            return;

        var scenario = MiniGameMain.Instance.Scenario;
        foreach (var instruction in step.ResourceGlowInstructions)
        {
            if (instruction.ItemType == DraggedItemType.MainItem)
            {
                OutlineItem(scenario.MainItem, instruction.PlaceToDrop);
                continue;
            }

            foreach (var item in scenario.Items)
            {
                if (item.Type == instruction.ItemType)
                    OutlineItem(item, instruction.PlaceToDrop);
            }
        }
    }

    void OutlineItem(DraggedItem item, PlaceType placeToDrop)
    {
        if (!item)
            return;
        item.EnableGlow(placeToDrop);
        _glowedItems.Add(item);
    }

    public void OnHoverEnter(Place place) => HighlightPlace(place, isHovered: true);

    public void OnHoverExit(Place place) => HighlightPlace(place, isHovered: false);

    void HighlightPlace(Place place, bool isHovered)
    {
        var objects = GlowPlaces.Find(glow => glow.Place == place);
        if (objects == null)
            return;
        objects.HoverObject.SetActive(isHovered);
        objects.GlowObject.SetActive(!isHovered && IsShowHints);
    }

    /// <summary>Ends the highlights of the places. The outlines of the items have ended with the last step.</summary>
    public void OnShowMiniGameRewardPopup() => UpdateGlow(PlaceType.None, show: false);
}
