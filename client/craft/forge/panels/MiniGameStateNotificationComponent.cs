namespace Korvo.MiniGame;

using Korvo.Const;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Settings.Content;
using Korvo.UI;

/// <summary>The icon of a stage, in its three states.</summary>
public sealed class MiniGameStage
{
    [Authored("stage")]
    public string Name;

    [Authored("mark")]
    public SceneObject Prefab;

    [Authored("active")]
    public SceneObject ActiveState;

    [Authored("inactive")]
    public SceneObject InactiveState;

    [Authored("passed")]
    public SceneObject PassedState;
}

/// <summary>
/// Shows the stages of the run, the progress of the current stage, and its instructions. The panel never returns to an
/// earlier stage.
/// </summary>
public sealed class MiniGameStateNotificationComponent : Component
{
    const float FillTime = 0.5f;

    [Authored("stages")]
    List<MiniGameStage> MiniGameStages = [];

    /// <summary>Shows the progress of the current stage, despite the name.</summary>
    [Authored("bar")]
    Image _overallProgressBar;

    [Authored("texts")]
    CanvasGroup _overallProgressDescriptionTextCanvasGroup;

    [Authored("title")]
    Label _overallProgressStateNameText;

    [Authored("text")]
    Label _overallProgressStateDescriptionText;

    /// <summary>The icon that is visible while hints are enabled.</summary>
    [Authored("hint")]
    SceneObject _hintStateDescriptionUIParent;

    [Authored("thermometer")]
    SceneObject _temperatureBarParentObject;

    /// <summary>The seconds in which the description fades out, and the hint fades in.</summary>
    float _animationTime = 0.2f;

    /// <summary>The seconds for which the description is shown before it fades out.</summary>
    float _stateHoldTime = 2;

    List<MiniGameVisualState> _currentVisualStages = [];
    readonly List<MiniGameStage> _currentStages = [];

    /// <summary>The animation that replaces the description by the hint.</summary>
    Sequence _hitSequence;
    float _fillFrom;
    float _fillTo;
    float _elapsedFillTime = FillTime;
    IDisposable _disposable;
    CurrentProgress _currentProgress = new(OverallProgressValue: 0, Value: 0, Name: "", PartIndex: 0);
    MiniGameService _miniGameService;
    SpecialReactiveProperty<ClientConfigs> _clientConfig;
    CacheDataController _cacheDataController;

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
        _disposable = miniGameService.IsShowHints.Subscribe(isShow => UpdateOverallProgress(_currentProgress, isShow));
    }

    protected override void LetGo() => _disposable?.Dispose();

    /// <summary>Resets the panel for a new run.</summary>
    public void InitProgress()
    {
        _hitSequence?.Kill();
        _overallProgressBar.FillAmount = 0;
        _elapsedFillTime = FillTime; // ends the animation
        _currentProgress = new(OverallProgressValue: 0, Value: 0, Name: "", PartIndex: 0);
        ResetAllStages();
    }

    /// <summary>Hides all stages, and then shows those of the selected recipe.</summary>
    public void ResetAllStages()
    {
        foreach (var stage in MiniGameStages)
        {
            stage.Prefab.SetActive(false);
            stage.ActiveState.SetActive(false);
            stage.InactiveState.SetActive(false);
            stage.PassedState.SetActive(false);
        }

        var recipe = _cacheDataController.GetData<CraftItem>(UIConst.CRAFT_SELECTED_RECIPE_CACHE_NAME);
        InitStages(_clientConfig.Value.GetStages(recipe));
    }

    public void InitStages(List<MiniGameVisualState> stages)
    {
        _currentStages.Clear();
        _currentVisualStages = stages;
        foreach (var visual in stages)
        {
            var stage = MiniGameStages.Find(known => known.Name == visual.State);
            if (stage == null)
                continue;

            stage.Prefab.SetActive(true);
            stage.InactiveState.SetActive(true);
            stage.ActiveState.SetActive(false);
            stage.PassedState.SetActive(false);
            _currentStages.Add(stage);
        }
    }

    /// <summary>Moves the bar, and shows the texts of the step if it is a new one.</summary>
    public void UpdateOverallProgress(CurrentProgress report)
    {
        // In a test run without stages, this is no valid number, and the comparison below is always false.
        int stage = GetStageIndex(report.Name);
        report = report with { OverallProgressValue = (stage + report.Value) / _currentStages.Count };

        // The panel stays at the later stage, for example while the item is heated again.
        bool isFirstReport = _currentProgress.Name == "";
        if (!isFirstReport && report.OverallProgressValue < _currentProgress.OverallProgressValue)
            return;

        AnimateProgressBar(report.Value);
        bool isNewStep = report.Name != _currentProgress.Name || report.PartIndex != _currentProgress.PartIndex;
        if (isNewStep)
            UpdateOverallProgress(report, isShow: _miniGameService.IsShowHints.Value);
        _currentProgress = report;
    }

    /// <summary>Returns -1 in a test run, which has no stages.</summary>
    int GetStageIndex(string name)
    {
        // Not FindIndex, because the lambda would allocate an object in each frame.
        for (int i = 0; i < _currentStages.Count; i++)
            if (_currentStages[i].Name == name)
                return i;
        return -1;
    }

    /// <summary>Animates the bar when the value grows. A lower value is shown at once.</summary>
    public void AnimateProgressBar(float value)
    {
        if (value == _currentProgress.Value)
            return;

        _fillFrom = _overallProgressBar.FillAmount;
        _fillTo = value;
        bool isGrowing = value > _currentProgress.Value;
        _elapsedFillTime = isGrowing ? 0 : FillTime;
        OnOverallProgressUpdate();
    }

    // Not a tween, because the value changes in each frame while the metal heats up.
    protected override void Frame()
    {
        if (_elapsedFillTime >= FillTime)
            return;
        _elapsedFillTime += Clock.Delta;
        OnOverallProgressUpdate();
    }

    void OnOverallProgressUpdate() =>
        _overallProgressBar.FillAmount = float.Lerp(
            _fillFrom,
            _fillTo,
            Ease.OutQuad.Evaluate(_elapsedFillTime / FillTime)
        );

    /// <summary>Shows the texts of a step, and marks the stages as passed, active or inactive.</summary>
    /// <param name="isShow">Whether hints are shown.</param>
    void UpdateOverallProgress(CurrentProgress report, bool isShow)
    {
        var text = _clientConfig.Value?.MiniGameStatesConfigConfig.States.Find(state => state.StateId == report.Name);
        var visual = _currentVisualStages.Find(state => state.State == report.Name);
        if (text == null || visual == null)
            return;

        var step = visual.StatePart[Math.Min(report.PartIndex, visual.StatePart.Length - 1)];

        // The hint of the last step may still be waiting.
        _hitSequence?.Kill();
        _overallProgressDescriptionTextCanvasGroup.Alpha = 1;

        _hintStateDescriptionUIParent.SetActive(isShow);
        _overallProgressStateNameText.Text = text.StateNameKey.Translate();
        _overallProgressStateDescriptionText.Text = step.StateDescriptionKey.Translate();
        _temperatureBarParentObject.SetActive(text.IsUseTemperatureBar);
        if (step.IsUseHint && isShow)
            ShowHint(text);

        MiniGameMain.Instance?.DataForAnalytic?.SendStartStage(text.StateId); // ignored if the stage is the same

        for (int i = 0; i < _currentStages.Count; i++)
        {
            var stage = _currentStages[i];
            float start = i / (float)_currentStages.Count;
            stage.ActiveState.SetActive(stage.Name == report.Name); // covers the passed state
            stage.InactiveState.SetActive(report.OverallProgressValue < start);
            stage.PassedState.SetActive(report.OverallProgressValue >= start);
        }
    }

    /// <summary>Replaces the description by the hint after a moment. The caller has stopped the last hint.</summary>
    public void ShowHint(MiniGameStateConfig state)
    {
        var texts = _overallProgressDescriptionTextCanvasGroup;
        float fadedOutTime = _stateHoldTime + _animationTime;
        _hitSequence = new Sequence()
            .OwnedBy(this)
            .Insert(_stateHoldTime, texts.FadeTo(0, _animationTime))
            .InsertCallback(fadedOutTime, WriteHint)
            .Insert(fadedOutTime, texts.FadeTo(1, _animationTime));

        void WriteHint() => _overallProgressStateDescriptionText.Text = state.HitDescriptionKey.Translate();
    }

    /// <summary>Hides the icon, but not the text of the hint.</summary>
    public void HideHint() => _hintStateDescriptionUIParent.SetActive(false);
}
