namespace Korvo.Game.DTO;

/// <summary>
/// What a unit is before anybody owns it: its characteristics and the models that battles show for it.
/// </summary>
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
