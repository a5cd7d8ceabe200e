namespace Korvo.Battle.BattleUnit;

using Korvo.Const;

/// <summary>Has a type that determines the sound of a blow on it.</summary>
public interface IAudioEntity
{
    ArmorAudioType UnitAudioType { get; }
}
