namespace Korvo.Game.DTO;

/// <summary>The value of one characteristic of a hero, a worker or the account.</summary>
public sealed class CharacteristicModel
{
    public string Id;
    public float Value;
}
