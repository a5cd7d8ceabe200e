namespace Korvo.Game.DTO;

/// <summary>What part a hero plays in battle, with its pictures.</summary>
public sealed class UnitRoleTemplateDTO
{
    public string Id;
    public string Name;
    public string Description;
    public string VisualIcon;
    public string ItemIconActive;
    public string ItemIconInactive;
    public string VisualPhoto;
    public string ParentRole;
    public string UnitClass;
}
