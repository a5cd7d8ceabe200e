namespace Korvo.Battle.BattleUnit;

using Korvo.Const;

/// <summary>An object with an armour type, which determines the sound of a hit on it.</summary>
public interface IAudioEntity
{
    ArmorAudioType UnitAudioType { get; }
}
