namespace Korvo.Audio;

using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Extensions;

/// <summary>Mutes the game on request. It stays audible while its window is in the background.</summary>
public sealed class AudioDisabler : Component
{
    [Inject]
    void Init(GameMessenger gameMessenger)
    {
        gameMessenger.Subscribe<AudioMuteSignal>(_ => Mixer.IsMuted = true).AddTo(Object);
        gameMessenger.Subscribe<AudioUnmuteSignal>(_ => Mixer.IsMuted = false).AddTo(Object);
    }
}
