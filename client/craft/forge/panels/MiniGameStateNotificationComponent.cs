namespace Korvo.MiniGame;

using Korvo.Const;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Settings.Content;
using Korvo.UI;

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

    /// <summary>The stages of the recipe.</summary>
    List<MiniGameVisualState> _currentVisualStages = [];

    /// <summary>The icons of these stages.</summary>
    readonly List<MiniGameStage> _currentStages = [];

    /// <summary>The animation that replaces the description by the hint, which some names call "hit".</summary>
    Sequence _hitSequence;
    float _fillFrom;
    float _fillTo;
    float _elapsedFillTime = FillTime;
    IDisposable _disposable;
    CurrentProgress _currentProgress = CurrentProgress.None;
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
        ResetBar();
        _currentProgress = CurrentProgress.None;
        ResetAllStages();
    }

    /// <summary>Hides all stages, and then shows those of the selected recipe.</summary>
    public void ResetAllStages()
    {
        foreach (var stage in MiniGameStages)
            stage.Reset(isInRun: false);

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

            stage.Reset(isInRun: true);
            _currentStages.Add(stage);
        }
    }

    // ---- steps ----

    /// <summary>Receives the progress in each frame. Moves the bar, and shows the step if it is a new one.</summary>
    public void UpdateOverallProgress(CurrentProgress report)
    {
        report = report.WithOverallProgress(GetStageIndex(report.Name), _currentStages.Count);

        // The panel stays at the later stage, for example while the item is heated again.
        bool isFirstReport = _currentProgress.Name == "";
        if (!isFirstReport && report.OverallProgressValue < _currentProgress.OverallProgressValue)
            return;

        bool isNewStep = report.Name != _currentProgress.Name || report.PartIndex != _currentProgress.PartIndex;
        AnimateProgressBar(report.Value);
        if (isNewStep)
            UpdateOverallProgress(report, isShow: _miniGameService.IsShowHints.Value);
        _currentProgress = report;
    }

    /// <summary>Returns -1 for a stage without an icon. At the moment, all have one.</summary>
    int GetStageIndex(string name)
    {
        // Not FindIndex, because the lambda would allocate an object in each frame.
        for (int i = 0; i < _currentStages.Count; i++)
            if (_currentStages[i].Name == name)
                return i;
        return -1;
    }

    /// <summary>
    /// Shows the texts of a step and the state of all icons, but not the progress, despite the name. Also called when
    /// the player enables or disables the hints.
    /// </summary>
    /// <param name="isShow">Whether hints are shown.</param>
    void UpdateOverallProgress(CurrentProgress report, bool isShow)
    {
        var text = _clientConfig.Value?.MiniGameStatesConfigConfig.States.Find(state => state.StateId == report.Name);
        var visual = _currentVisualStages.Find(state => state.State == report.Name);
        if (text == null || visual == null)
            return;

        var step = visual.StatePart[Math.Min(report.PartIndex, visual.StatePart.Length - 1)];
        ShowTexts(text, step, isShow);
        _temperatureBarParentObject.SetActive(text.IsUseTemperatureBar);
        MiniGameMain.Instance?.DataForAnalytic?.SendStartStage(text.StateId); // ignored if the stage is the same
        MarkStages(report);
    }

    void MarkStages(CurrentProgress report)
    {
        for (int i = 0; i < _currentStages.Count; i++)
        {
            var stage = _currentStages[i];
            float start = i / (float)_currentStages.Count;
            stage.ActiveState.SetActive(stage.Name == report.Name); // covers the passed state
            stage.InactiveState.SetActive(report.OverallProgressValue < start);
            stage.PassedState.SetActive(report.OverallProgressValue >= start);
        }
    }

    // ---- the bar ----

    void ResetBar()
    {
        _overallProgressBar.FillAmount = 0;
        _fillTo = 0;
        _elapsedFillTime = FillTime; // ends the animation
    }

    /// <summary>Animates the bar when the value grows. A lower value is shown at once.</summary>
    public void AnimateProgressBar(float value)
    {
        if (value == _fillTo)
            return;

        bool isGrowing = value > _fillTo;
        _fillFrom = _overallProgressBar.FillAmount;
        _fillTo = value;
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

    void OnOverallProgressUpdate()
    {
        float progress = Ease.OutQuad.Evaluate(_elapsedFillTime / FillTime); // never above 1
        _overallProgressBar.FillAmount = float.Lerp(_fillFrom, _fillTo, progress);
    }

    // ---- texts ----

    void ShowTexts(MiniGameStateConfig text, StatePart step, bool areHintsShown)
    {
        // The hint of the last step may still be waiting.
        _hitSequence?.Kill();
        _overallProgressDescriptionTextCanvasGroup.Alpha = 1;

        _hintStateDescriptionUIParent.SetActive(areHintsShown);
        _overallProgressStateNameText.Text = text.StateNameKey.Translate();
        _overallProgressStateDescriptionText.Text = step.StateDescriptionKey.Translate();
        if (step.IsUseHint && areHintsShown)
            ShowHint(text);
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
