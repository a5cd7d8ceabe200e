namespace Korvo.Audio;

using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Extensions;

/// <summary>
/// Mutes and unmutes the game when a signal requests this. The game is not muted while its window is in the background.
/// </summary>
public sealed class AudioDisabler : Component
{
    [Inject]
    void Init(GameMessenger gameMessenger)
    {
        gameMessenger.Subscribe<AudioMuteSignal>(_ => Mixer.IsMuted = true).AddTo(Object);
        gameMessenger.Subscribe<AudioUnmuteSignal>(_ => Mixer.IsMuted = false).AddTo(Object);
    }
}
