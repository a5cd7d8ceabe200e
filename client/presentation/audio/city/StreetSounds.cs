namespace Korvo.Audio;

using Korvo.CityTraffic;
using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Extensions;
using Korvo.Game.ItemRequests;
using Korvo.UI;

/// <summary>Plays the sounds of people who walk and talk in the streets, and a bell for each new customer.</summary>
public sealed class StreetSounds : Component, IHaveSounds
{
    /// <summary>The seconds between two sounds. They differ, so that no rhythm can be heard.</summary>
    static readonly float[] Pauses = [3.1f, 5.2f, 4.3f, 6.7f, 3.9f];

    /// <summary>Every sixth sound is talk; the others are steps.</summary>
    const int TalkInterval = 6;

    [Authored("traffic")]
    CityWalkingUnitsController _traffic;

    [Authored("steps")]
    EventReference _steps;

    [Authored("talk")]
    EventReference _talk;

    [Authored("customer")]
    EventReference _customer;

    GameMessenger _gameMessenger;
    ItemRequestsStorage _requests;
    HashSet<string> _knownRequests;
    float _pause;

    /// <summary>Counts the sounds. Selects the next pause, the next walker, and whether he talks.</summary>
    int _soundIndex;

    [Inject]
    void Construct(GameMessenger gameMessenger, UIMessenger uiMessenger, ItemRequestsStorage requests)
    {
        _gameMessenger = gameMessenger;
        _requests = requests;
        uiMessenger.Subscribe(UIEvents.UIEventsName.ITEM_REQUESTS_UPDATED, OnRequestsUpdated).AddTo(Object);
    }

    [Unused]
    public EventReference[] GetEvents() => [_steps, _talk, _customer];

    protected override void Started() => _knownRequests = [.. _requests.Uids];

    protected override void Frame()
    {
        _pause -= Clock.Delta;
        if (_pause > 0 || _traffic.IsPaused || _traffic.Walkers is not { Count: > 0 } walkers)
            return;

        _pause = Pauses[_soundIndex % Pauses.Length];
        _soundIndex++;
        var walker = walkers[_soundIndex % walkers.Count];
        if (walker.IsDestroyed)
            return;

        bool isTalking = _soundIndex % TalkInterval == 0;
        _gameMessenger.RaiseEvent(
            new PlayAudioEventOnTransformSignal(
                isTalking ? _talk : _steps,
                walker.Root.Transform,
                parameter: null,
                isTrackingEnabled: true
            )
        );
    }

    void OnRequestsUpdated(UIMessage message)
    {
        if (_knownRequests == null)
            return;

        bool hasNewCustomer = _requests.Uids.Any(uid => !_knownRequests.Contains(uid));
        _knownRequests = [.. _requests.Uids];
        if (hasNewCustomer)
            _gameMessenger.RaiseEvent(new PlayAudioEventSignal(_customer, delay: 0));
    }
}
