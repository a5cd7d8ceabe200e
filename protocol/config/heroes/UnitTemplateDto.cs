namespace Korvo.Game.DTO;

/// <summary>The template of a unit: its characteristics, texts and models.</summary>
public sealed class UnitTemplateDto
{
    public string Id;
    public int Level;
    public int ExpNeed;
    public List<CharacteristicModel> Parameters = [];
    public string Name;
    public string Description;
    public string BattlePrefab;
    public string BattleGhostPrefab;
    public string IconDeath;
}
