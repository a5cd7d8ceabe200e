namespace Korvo.Game.DTO;

/// <summary>The effect that shows an aura.</summary>
public sealed class AuraFxDto
{
    public string AuraId;
    public string VfxAddress;
}
