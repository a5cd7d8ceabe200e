namespace Korvo.Battle.BattleUnit;

using Korvo.Const;

/// <summary>Says what a blow on it sounds like.</summary>
public interface IAudioEntity
{
    ArmorAudioType UnitAudioType { get; }
}
