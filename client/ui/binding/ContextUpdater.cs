/*
 * Gathers update requests during a frame and carries them out in LateFrame with one ExecuteUpdate
 * on the view model. Started subscribes to the language signal and the listed messages, and
 * Destroyed removes the same handlers.
 */
namespace Korvo.UI;

using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;

/// <summary>
/// Updates a view model when the language changes or one of the listed messages is raised, at most once a frame.
/// </summary>
public sealed class ContextUpdater : Component
{
    AbstractDataViewModel _dataViewModel;

    [Authored("updateOn"), RefersTo(RefersToAttribute.Message)]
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
        _dataViewModel = _dataViewModel.OrNull() ?? GetComponent<AbstractDataViewModel>();
        _gameMessenger.Subscribe<LocalizationUpdateSignal>(OnLocalizationUpdate);
        foreach (string name in _updateOnEvents)
            _uiMessenger.Subscribe(name, OnMessage);
        _isNeedForUpdate = true; // A message may have been raised before this subscription.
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
        // Further messages in a frame that already has a request are ignored: if two arrive in
        // frame 10, the first stores 10 and the second changes nothing. Language changes skip this
        // check.
        if (lastUpdateFrame != Clock.FrameCount)
            Request();
    }

    void Request()
    {
        lastUpdateFrame = Clock.FrameCount;
        _isNeedForUpdate = true;
    }

    protected override void LateFrame()
    {
        if (!_isNeedForUpdate)
            return;
        // Cleared before the update, so that a request made by a handler during it is kept for the
        // next LateFrame.
        _isNeedForUpdate = false;
        if (_dataViewModel)
            _dataViewModel.ExecuteUpdate();
    }
}
