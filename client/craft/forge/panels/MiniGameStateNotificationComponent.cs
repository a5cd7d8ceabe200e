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
    Sequence _hitSequence;
    float _fillFrom;
    float _fillTo;
    float _fillTime = FillTime;
    IDisposable _disposable;
    CurrentProgress _currentProgress = new(0, 0, "", 0);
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
        _fillTime = FillTime;
        _currentProgress = new(0, 0, "", 0);
        ResetAllStages();
    }

    public void ResetAllStages()
    {
        foreach (var stage in MiniGameStages)
        foreach (var look in (SceneObject[])[stage.Prefab, stage.ActiveState, stage.InactiveState, stage.PassedState])
            look.SetActive(false);
        InitStages(
            _clientConfig.Value.GetStages(
                _cacheDataController.GetData<CraftItem>(UIConst.CRAFT_SELECTED_RECIPE_CACHE_NAME)
            )
        );
    }

    public void InitStages(List<MiniGameVisualState> stages)
    {
        _currentStages.Clear();
        _currentVisualStages = stages;
        foreach (var visual in stages)
        {
            if (MiniGameStages.Find(known => known.Name == visual.State) is not { } stage)
                continue;
            stage.Prefab.SetActive(true);
            stage.InactiveState.SetActive(true);
            stage.ActiveState.SetActive(false);
            stage.PassedState.SetActive(false);
            _currentStages.Add(stage);
        }
    }

    public void UpdateOverallProgress(CurrentProgress report)
    {
        int index = _currentStages.Count - 1;
        while (index >= 0 && _currentStages[index].Name != report.Name)
            index--;
        report = report with { OverallProgressValue = (index + report.Value) / _currentStages.Count };
        if (_currentProgress.Name != "" && report.OverallProgressValue < _currentProgress.OverallProgressValue)
            return;
        AnimateProgressBar(report.Value);
        if (report.Name != _currentProgress.Name || report.PartIndex != _currentProgress.PartIndex)
            UpdateOverallProgress(report, _miniGameService.IsShowHints.Value);
        _currentProgress = report;
    }

    /// <summary>Animates the bar when the value grows. A lower value is shown at once.</summary>
    public void AnimateProgressBar(float value)
    {
        if (value == _currentProgress.Value)
            return;
        _fillFrom = _overallProgressBar.FillAmount;
        _fillTo = value;
        _fillTime = value > _currentProgress.Value ? 0 : FillTime;
        OnOverallProgressUpdate();
    }

    // Not a tween, because the value changes in each frame while the metal heats up.
    protected override void Frame()
    {
        if (_fillTime >= FillTime)
            return;
        _fillTime += Clock.Delta;
        OnOverallProgressUpdate();
    }

    void OnOverallProgressUpdate() =>
        _overallProgressBar.FillAmount = float.Lerp(_fillFrom, _fillTo, Ease.OutQuad.Evaluate(_fillTime / FillTime));

    void UpdateOverallProgress(CurrentProgress report, bool isShow)
    {
        var text = _clientConfig.Value?.MiniGameStatesConfigConfig.States.Find(state => state.StateId == report.Name);
        var visual = _currentVisualStages.Find(state => state.State == report.Name);
        if (text == null || visual == null)
            return;

        var part = visual.StatePart[Math.Min(report.PartIndex, visual.StatePart.Length - 1)];
        _hitSequence?.Kill();
        _overallProgressDescriptionTextCanvasGroup.Alpha = 1;
        _hintStateDescriptionUIParent.SetActive(isShow);
        _overallProgressStateNameText.Text = text.StateNameKey.Translate();
        _overallProgressStateDescriptionText.Text = part.StateDescriptionKey.Translate();
        _temperatureBarParentObject.SetActive(text.IsUseTemperatureBar);
        if (part.IsUseHint && isShow)
            ShowHint(text);
        MiniGameMain.Instance?.DataForAnalytic?.SendStartStage(text.StateId);

        for (int i = 0; i < _currentStages.Count; i++)
        {
            var stage = _currentStages[i];
            float start = i / (float)_currentStages.Count;
            stage.ActiveState.SetActive(stage.Name == report.Name);
            stage.InactiveState.SetActive(report.OverallProgressValue < start);
            stage.PassedState.SetActive(report.OverallProgressValue >= start);
        }
    }

    public void ShowHint(MiniGameStateConfig state) =>
        _hitSequence = new Sequence()
            .OwnedBy(this)
            .Insert(_stateHoldTime, _overallProgressDescriptionTextCanvasGroup.FadeTo(0, _animationTime))
            .InsertCallback(
                _stateHoldTime + _animationTime,
                () => _overallProgressStateDescriptionText.Text = state.HitDescriptionKey.Translate()
            )
            .Insert(
                _stateHoldTime + _animationTime,
                _overallProgressDescriptionTextCanvasGroup.FadeTo(1, _animationTime)
            );

    public void HideHint() => _hintStateDescriptionUIParent.SetActive(false);
}
