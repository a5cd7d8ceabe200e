namespace Korvo.Game.DTO;

/// <summary>What part a hero plays in battle, with its pictures.</summary>
public sealed class UnitRoleTemplateDTO
{
    public string Id,
        Name,
        Description,
        VisualIcon,
        ItemIconActive,
        ItemIconInactive,
        VisualPhoto,
        ParentRole,
        UnitClass;
}
