namespace Korvo.UI;

using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;

/// <summary>
/// Refreshes a view model after a change of language and after certain messages, once a frame however many there are.
/// </summary>
public sealed class ContextUpdater : Component
{
    AbstractDataViewModel _dataViewModel;

    [Authored("updateOn"), Names(NamesAttribute.Message)]
    string[] _updateOnEvents = [];
    UIMessenger _uiMessenger;
    GameMessenger _gameMessenger;
    int lastUpdateFrame = -1;
    bool _isNeedForUpdate;

    [Inject]
    void Construct(UIMessenger uiMessenger, GameMessenger gameMessenger)
    {
        _uiMessenger = uiMessenger;
        _gameMessenger = gameMessenger;
    }

    protected override void Started()
    {
        _dataViewModel = _dataViewModel.OrNull() ?? Get<AbstractDataViewModel>();
        _gameMessenger.Subscribe<LocalizationUpdateSignal>(OnLocalizationUpdate);
        foreach (string name in _updateOnEvents)
            _uiMessenger.Subscribe(name, OnMessage);
        _isNeedForUpdate = true; // What has been said since the views were made, nobody has heard.
    }

    protected override void Destroyed()
    {
        _gameMessenger.Unsubscribe<LocalizationUpdateSignal>(OnLocalizationUpdate);
        foreach (string name in _updateOnEvents)
            _uiMessenger.Unsubscribe(name, OnMessage);
    }

    void OnLocalizationUpdate(LocalizationUpdateSignal signal) => Request();

    void OnMessage(UIMessage message)
    {
        if (lastUpdateFrame != Clock.Frame)
            Request();
    }

    void Request()
    {
        lastUpdateFrame = Clock.Frame;
        _isNeedForUpdate = true;
    }

    protected override void LateFrame()
    {
        if (!_isNeedForUpdate)
            return;
        _isNeedForUpdate = false;
        if (_dataViewModel)
            _dataViewModel.ExecuteUpdate();
    }
}
