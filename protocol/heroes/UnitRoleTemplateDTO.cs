namespace Korvo.Game.DTO;

/// <summary>The role of a hero in battle, with its texts and icons.</summary>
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
