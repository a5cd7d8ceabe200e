/*
 * Loads one effect into each holder, keeps it stopped, and plays it together with the sound on
 * request. The index given to Animate is the position in the list of holders. StopAllParticles
 * leaves the objects active and the sound running, whereas DisableAll deactivates the objects and
 * stops the sound started last.
 */
namespace Korvo.UI.Window;

using Korvo.Audio;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;

/// <summary>The particles and the sound of an upgrade. Each of the three heroes has his own particles.</summary>
sealed class CharacterPopupLvlupFxHandler
{
    readonly EventReference _sound;
    readonly List<UIPrefabComponent> _holders;
    readonly GameMessenger _gameMessenger;
    AudioEventInstanceWrapper _playingSound;

    public CharacterPopupLvlupFxHandler(
        ContentReference effect,
        EventReference sound,
        List<UIPrefabComponent> holders,
        GameMessenger gameMessenger
    )
    {
        _sound = sound;
        _holders = holders;
        _gameMessenger = gameMessenger;
        foreach (var holder in holders)
        {
            // Subscribed before the effect is set, so that a load which completes at once is not
            // missed.
            holder.LoadComplete += Stop; // The effect waits for an upgrade.
            holder.Set(effect);
        }
    }

    /// <summary>
    /// Evaluated anew at each use, so an effect that loads late is skipped now and found next time.
    /// </summary>
    IEnumerable<SceneObject> Effects => _holders.Select(holder => holder.LoadedObject).Where(effect => effect);

    public void Animate(int index)
    {
        // An index outside the list or an effect that has not loaded gives neither particles nor
        // sound.
        if (_holders.ElementAtOrDefault(index)?.LoadedObject is not { } effect)
            return;

        // DisableAll may have deactivated the object.
        effect.SetActive(true);
        Stop(effect); // The particles of the last upgrade may still be visible.
        foreach (var particles in effect.GetComponentsInChildren<ParticleSystem>())
            particles.Play();
        _gameMessenger.RaiseEvent(new PlayAudioEventSignal(_sound, out _playingSound));
    }

    public void StopAllParticles()
    {
        foreach (var effect in Effects)
            Stop(effect);
    }

    public void DisableAll()
    {
        foreach (var effect in Effects)
            effect.SetActive(false);
        _playingSound?.StopIfPlaying(immediate: false);
    }

    static void Stop(SceneObject effect)
    {
        foreach (var particles in effect.GetComponentsInChildren<ParticleSystem>())
            particles.Stop(clear: true);
    }
}
