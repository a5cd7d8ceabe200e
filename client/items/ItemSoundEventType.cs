/*
 * Tells GetSoundEvent whether the start or end collect sound is wanted.
 */
namespace Korvo.Game.DTO;

public enum ItemSoundEventType
{
    StartCollectSound = 0,
    EndCollectSound = 1,
}
