namespace Korvo.Game.Labyrinth;

/// <summary>A member of the squad in the labyrinth, or a unit that can join it.</summary>
public sealed class LabyrinthCharacterDto
{
    public string Id;
    public string TemplateId;
    public int UnitNumber;

    public int CurrentHealth;

    /// <summary>Differs from <see cref="HealthAfterHeal"/> if the client has to show a healing.</summary>
    public int HealthBeforeHeal;
    public int HealthAfterHeal;
    public string VisualId;
    public List<BattleVisualDto> VisualData;
    public List<CharacteristicModel> CalculateParameters = [];
    public UnitRoleTemplateDTO UnitRole;
    public List<PerkDto> UnitPerks;
    public Rarity Rarity;
    public int Level;

    /// <summary>The unit's power.</summary>
    public int GearScore;
}
