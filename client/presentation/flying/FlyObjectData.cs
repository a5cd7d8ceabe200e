namespace Korvo.Presentation;

using Korvo.Engine;
using Korvo.Game.DTO;

/// <summary>Something other than an item that flies to a counter, such as energy.</summary>
public sealed class FlyObjectData : IHaveItemAudioEvents
{
    public string Icon;
    public int Count;
    public EventReference StartCollectSoundEvent;
    public EventReference EndCollectSoundEvent;

    public EventReference GetSoundEvent(ItemSoundEventType type) =>
        type switch
        {
            ItemSoundEventType.StartCollectSound => StartCollectSoundEvent,
            ItemSoundEventType.EndCollectSound => EndCollectSoundEvent,
            _ => default,
        };
}
