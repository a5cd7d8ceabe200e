namespace Korvo.Game.Labyrinth;

/// <summary>One of the squad in the labyrinth, or somebody who may join it.</summary>
public sealed class LabyrinthCharacterDto
{
    public string Id;
    public string TemplateId;
    public int UnitNumber;

    public int CurrentHealth;

    /// <summary>Differs from <see cref="HealthAfterHeal"/> while a healing has not been shown yet.</summary>
    public int HealthBeforeHeal;
    public int HealthAfterHeal;
    public string VisualId;
    public List<BattleVisualDto> VisualData;
    public List<CharacteristicModel> CalculateParameters = [];
    public UnitRoleTemplateDTO UnitRole;
    public List<PerkDto> UnitPerks;
    public Rarity Rarity;
    public int Level;
    public int GearScore;
}
