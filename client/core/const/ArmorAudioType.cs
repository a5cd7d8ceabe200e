namespace Korvo.Const;

/// <summary>The sound of a hit on armour.</summary>
public enum ArmorAudioType
{
    Armor = 0,
    Chain = 1,
    Flesh = 2,
    Wood = 3,
}
