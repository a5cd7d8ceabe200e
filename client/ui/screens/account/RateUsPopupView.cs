namespace Korvo.UI.Window;

using Korvo.App;
using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.ErrorService;
using Korvo.Game.DTO;
using Korvo.Logging;
using Korvo.Net;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.Settings;
using Korvo.Tools;
using Korvo.UI.LocalizationCompoponents;

/// <summary>
/// Asks the player to answer three questions with one to five stars, and gives a reward for each answer. A player who
/// gives many stars is then asked to rate the game in the store.
/// </summary>
public sealed class RateUsPopupView : BaseWindow
{
    /// <summary>The objects for one stage: 0 is the welcome, 1 to 3 are the questions, and 4 is the end.</summary>
    public sealed class StageQuestionObject
    {
        [Authored]
        public int Stage;

        [Authored("shown")]
        public SceneObject VisualParentObject;

        [Authored("stars")]
        public bool IsShowRateStars;
    }

    const int FinalStage = 4;
    const int MinHappyRating = 14;

    [Authored("stars")]
    List<RateUsStarWidget> _rateStars = [];

    [Authored]
    List<StageQuestionObject> _stages = [];

    [Authored("buttons")]
    List<Button> _buttons = [];

    [Authored("fly")]
    FlyItemComponent _flyItemComponent;

    [Authored("starRow")]
    SceneObject _rateStarsParent;

    [Authored("final")]
    UniversalTextComponent _finalText;

    [Authored("rate")]
    SceneObject _rateButton;

    [Authored("exit")]
    SceneObject _exitButton;
    SpecialReactiveProperty<GameConfig> _gameConfig;
    IPrefsStorageController _prefs;
    RemoteCommunication _remoteCommunication;
    ItemFactory _itemFactory;
    DynamicConfig _dynamicConfig;
    int _currentStage;
    int _currentRate;
    int _overallRate;

    [Inject]
    void Construct(
        SpecialReactiveProperty<GameConfig> gameConfig,
        IPrefsStorageController prefs,
        RemoteCommunication remoteCommunication,
        ItemFactory itemFactory,
        DynamicConfig dynamicConfig
    )
    {
        _gameConfig = gameConfig;
        _prefs = prefs;
        _remoteCommunication = remoteCommunication;
        _itemFactory = itemFactory;
        _dynamicConfig = dynamicConfig;
    }

    public override void PrepareShow()
    {
        _currentStage = 0;
        _currentRate = 0;
        _overallRate = 0;
        UpdateStageInfo();
        MarkStars(0);
        ToggleButtons(isEnabled: true); // They may still be disabled, if the last reply was lost with the connection.
        foreach (var star in _rateStars)
            star.OnRateSelected = OnRateSelected;
        base.PrepareShow();
    }

    protected override void PrepareHide()
    {
        base.PrepareHide();
        foreach (var star in _rateStars)
            star.OnRateSelected = null;
    }

    void UpdateStageInfo()
    {
        foreach (var stage in _stages)
        {
            stage.VisualParentObject.SetActive(stage.Stage == _currentStage);
            if (stage.Stage == _currentStage)
                _rateStarsParent.SetActive(stage.IsShowRateStars);
        }
        if (_currentStage == FinalStage)
            CheckOverallRate();
    }

    void MarkStars(int rate)
    {
        foreach (var star in _rateStars)
            star.ApplyStarRating(rate >= star.StarRate);
    }

    public void StartRate()
    {
        _currentStage++;
        UpdateStageInfo();
    }

    void OnRateSelected(int rate)
    {
        _currentRate = rate;
        MarkStars(rate);
    }

    public void SubmitRate()
    {
        if (_currentRate == 0)
        {
            Error.ShowError("rate_us_popup_view.first_rate_us");
            return;
        }
        Send(_currentRate, OnServerResponse);
        ToggleButtons(isEnabled: false);
    }

    void Send(int stars, Action<RemoteModel> onReply) =>
        _remoteCommunication.InvokeEvent(
            RemoteEventName.rate_us,
            new RateUsRemoteDTO { QuestionNumber = _currentStage, NumberOfStar = stars },
            onReply
        );

    void OnServerResponse(RemoteModel reply)
    {
        if (!Error.ShowRefusal(reply, LogCategory.REMOTE))
        {
            VantorLog.PrecreatedLogs.SendRateUsRated(_currentStage, _currentRate);
            _overallRate += _currentRate;
            _currentRate = 0;
            MarkStars(0);
            StartRate();
            FlyRewards(reply.Body);
        }
        ToggleButtons(isEnabled: true);
    }

    void FlyRewards(string question)
    {
        if (question == null)
            return;

        var rewards = _dynamicConfig.GeneralParams?.RateUsRewards?.GetValueOrDefault(question) ?? [];
        foreach (var reward in rewards)
        {
            var item = _itemFactory.GetItem(reward);
            if (item != null)
                _flyItemComponent.CreateFlyingItem(item);
        }
    }

    void ToggleButtons(bool isEnabled)
    {
        foreach (var button in _buttons)
            button.Interactable = isEnabled;
        foreach (var star in _rateStars)
            star.IsInteractable = isEnabled;
    }

    void CheckOverallRate()
    {
        ShowFinalText();
        _rateButton.SetActive(_overallRate >= MinHappyRating);
        _exitButton.SetActive(_overallRate < MinHappyRating);
        VantorLog.PrecreatedLogs.SendRateUsOverallRated(_overallRate);
    }

    void ShowFinalText()
    {
        string key =
            _overallRate >= MinHappyRating ? "rate_us_popup_view.thanks" : "rate_us_popup_view.low_rate_thanks";
        _finalText.SetText(key.Translate());
    }

    protected override void OnLocalizationUpdate(LocalizationUpdateSignal signal)
    {
        base.OnLocalizationUpdate(signal);
        ShowFinalText();
    }

    public void OpenStore()
    {
        Device.OpenUrl(_gameConfig.Value.AndroidUpdateLink);
        GameEventMessage.SendBack(Object);
    }

    /// <summary>Refuses to answer. The server stores this, and the player is never asked again.</summary>
    public void OnRejectButton()
    {
        int stage = _currentStage;
        Send(
            stars: 0,
            reply =>
            {
                if (reply.Error == ServerError.OK)
                    VantorLog.PrecreatedLogs.SendRateUsRated(stage, 0);
            }
        );
        GameEventMessage.SendBack(Object);
    }

    public void OnCancelButton()
    {
        Postpone();
        GameEventMessage.SendBack(Object);
    }

    public override bool HandleBackButton()
    {
        if (_currentStage < FinalStage)
            Postpone();
        return base.HandleBackButton();
    }

    /// <summary>Closes the popup without an answer. The player is asked again after some days.</summary>
    void Postpone()
    {
        VantorLog.PrecreatedLogs.SendRateUsClosed();
        _prefs.SaveInt(PlayerPrefsConst.LAST_RATE_US_SHOW_TIMESTAMP, TimeTools.GetPlainUnixTime());
    }
}
