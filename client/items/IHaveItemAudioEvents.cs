namespace Korvo.Game.DTO;

using Korvo.Engine;

/// <summary>An item with sounds of its own for its flight into the inventory.</summary>
public interface IHaveItemAudioEvents
{
    /// <summary>An empty event stands for silence.</summary>
    EventReference GetSoundEvent(ItemSoundEventType type);
}

public enum ItemSoundEventType
{
    StartCollectSound = 0,
    EndCollectSound = 1,
}
