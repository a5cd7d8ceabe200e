namespace Korvo.Game.DTO;

using Korvo.Engine;
using Korvo.Settings.Content;

/// <summary>An item with its own sounds for the flight into the inventory.</summary>
public interface IHaveItemAudioEvents
{
    /// <summary>
    /// Returns the sound for the start or the end of the flight. The event is empty if there is no sound.
    /// </summary>
    EventReference GetSoundEvent(ItemSoundEventType type);
}

static class ItemSounds
{
    extension(ItemSoundEventType type)
    {
        public EventReference ChooseSound(EventReference? start, EventReference? end) =>
            type switch
            {
                ItemSoundEventType.StartCollectSound => start,
                ItemSoundEventType.EndCollectSound => end,
                _ => null,
            } ?? default;

        /// <summary>Returns the default sounds, for items that have no sounds in their own config.</summary>
        public EventReference ChooseSound(AudioConfig audio) =>
            type.ChooseSound(audio.BaseStartCollectSoundEvent, audio.BaseEndCollectSoundEvent);
    }
}
