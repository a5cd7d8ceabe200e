namespace Korvo.Game.DTO;

using Korvo.Game.Player;

/// <summary>Something that a new level of the player opens.</summary>
public abstract class BaseUnlockContentItem(UnlockContentDto unlockContentDto)
{
    readonly UnlockContentDto _unlockContentDto = unlockContentDto;

    public virtual string Icon => _unlockContentDto.Icon;
    public virtual int Value => _unlockContentDto.Value;
    public virtual Rarity Rarity => Rarity.Common;
    public abstract string Name { get; }

    /// <summary>A short word about it, in its maker's manner.</summary>
    public abstract string Description { get; }
}
