namespace Korvo.Audio;

using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;

/// <summary>Silences the game while somebody wants it silent. A window in the background goes on to be heard.</summary>
public sealed class AudioDisabler : Component
{
    GameMessenger _gameMessenger;

    [Inject] void Init(GameMessenger gameMessenger) => _gameMessenger = gameMessenger;

    protected override void Started()
    {
        _gameMessenger.Subscribe<AudioMuteSignal>(Mute);
        _gameMessenger.Subscribe<AudioUnmuteSignal>(Unmute);
    }

    protected override void Destroyed()
    {
        _gameMessenger?.Unsubscribe<AudioMuteSignal>(Mute);
        _gameMessenger?.Unsubscribe<AudioUnmuteSignal>(Unmute);
    }

    static void Mute(AudioMuteSignal signal) => Mixer.IsMuted = true;
    static void Unmute(AudioUnmuteSignal signal) => Mixer.IsMuted = false;
}
