namespace Korvo.Audio;

using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Extensions;

/// <summary>Silences the game while somebody wants it silent. A window in the background goes on to be heard.</summary>
public sealed class AudioDisabler : Component
{
    [Inject]
    void Init(GameMessenger gameMessenger)
    {
        gameMessenger.Subscribe<AudioMuteSignal>(_ => Mixer.IsMuted = true).AddTo(Object);
        gameMessenger.Subscribe<AudioUnmuteSignal>(_ => Mixer.IsMuted = false).AddTo(Object);
    }
}
