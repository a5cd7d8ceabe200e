/*
 * Picks the sound for an action on a forge item and raises it as a signal on the messenger. The
 * constructor merges the item's sounds with the defaults into one table, which is only read
 * afterwards. The public play methods choose a type, and all of them end in Play, which looks it
 * up and raises the signal.
 */
namespace Korvo.MiniGame;

using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;

/// <summary>The types of sounds that an item can have.</summary>
public enum ItemSoundType
{
    GoodHit = 0,
    BadHit = 1,
    AnvilPut = 2,
    AnvilTake = 3,
    FurnacePut = 4,
    FurnaceTake = 5,
    BucketPut = 6,
    BucketTake = 7,
    ShelfPut = 8,
    ShelfTake = 9,
    Assemble = 10,
    Disassemble = 11,
    Merge = 12,
    UseAsFlux = 13,
}

/// <summary>The sounds of an item. Types without their own sound use the default one.</summary>
public sealed class ItemSoundsController
{
    readonly Dictionary<ItemSoundType, EventReference> _soundEvents = [];
    readonly GameMessenger _gameMessenger;

    public ItemSoundsController(
        GameMessenger gameMessenger,
        MiniGameItemSoundEvent[] defaultSounds,
        MiniGameItemSoundEvent[] itemSounds
    )
    {
        _gameMessenger = gameMessenger;
        // The item's sounds must go first, because TryAdd keeps the entry that is already there.
        // With GoodHit = A here and GoodHit = B, BadHit = C in the defaults, the table holds A and
        // C.
        foreach (var sound in itemSounds)
            _soundEvents.TryAdd(sound.Type, sound.SoundEvent);

        // Adds only the types that are still missing.
        foreach (var sound in defaultSounds)
            _soundEvents.TryAdd(sound.Type, sound.SoundEvent);
    }

    /// <summary>
    /// A place without a case here, such as ResultPoint, gives null. A new place needs a case both
    /// here and in PlayTake.
    /// </summary>
    public void PlayPut(PlaceType place) =>
        Play(
            place switch
            {
                PlaceType.Furnace => ItemSoundType.FurnacePut,
                PlaceType.Anvil => ItemSoundType.AnvilPut,
                PlaceType.Bucket => ItemSoundType.BucketPut,
                PlaceType.Shelf => ItemSoundType.ShelfPut,
                _ => null,
            }
        );

    public void PlayTake(PlaceType place) =>
        Play(
            place switch
            {
                PlaceType.Furnace => ItemSoundType.FurnaceTake,
                PlaceType.Anvil => ItemSoundType.AnvilTake,
                PlaceType.Bucket => ItemSoundType.BucketTake,
                PlaceType.Shelf => ItemSoundType.ShelfTake,
                _ => null,
            }
        );

    public void PlayGoodHit() => Play(ItemSoundType.GoodHit);

    public void PlayBadHit() => Play(ItemSoundType.BadHit);

    public void PlayAssemble() => Play(ItemSoundType.Assemble);

    public void PlayDisassemble() => Play(ItemSoundType.Disassemble);

    public void PlayMerge() => Play(ItemSoundType.Merge);

    public void PlayUseAsFlux() => Play(ItemSoundType.UseAsFlux);

    /// <summary>
    /// Returns the default EventReference, without throwing, if neither array had this type.
    /// </summary>
    public EventReference GetSound(ItemSoundType type) => _soundEvents.GetValueOrDefault(type);

    /// <param name="type">Null for a place without sounds.</param>
    void Play(ItemSoundType? type)
    {
        var sound = type.HasValue ? GetSound(type.Value) : default;
        // Raised even if no sound was found, then with the default reference. Without a messenger,
        // nothing happens.
        _gameMessenger?.RaiseEvent(new PlayAudioEventSignal(sound, delay: 0));
    }
}
