namespace Korvo.Const;

/// <summary>What a blow on armour sounds like.</summary>
public enum ArmorAudioType
{
    Armor = 0,
    Chain = 1,
    Flesh = 2,
    Wood = 3,
}
