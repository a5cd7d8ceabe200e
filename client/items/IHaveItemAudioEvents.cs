namespace Korvo.Game.DTO;

using Korvo.Engine;
using Korvo.Settings.Content;

/// <summary>An item with sounds of its own for its flight into the inventory.</summary>
public interface IHaveItemAudioEvents
{
    /// <summary>An empty event stands for silence.</summary>
    EventReference GetSoundEvent(ItemSoundEventType type);
}

static class ItemSounds
{
    extension(ItemSoundEventType type)
    {
        public EventReference Choose(EventReference? start, EventReference? end) =>
            type switch
            {
                ItemSoundEventType.StartCollectSound => start,
                ItemSoundEventType.EndCollectSound => end,
                _ => null,
            } ?? default;

        /// <summary>The sounds of things that have none of their own.</summary>
        public EventReference Choose(AudioConfig audio) =>
            type.Choose(audio.BaseStartCollectSoundEvent, audio.BaseEndCollectSoundEvent);
    }
}
