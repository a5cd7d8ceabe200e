namespace Korvo.ContentBuilder.Models;

/// <summary>The bones that all people and monsters have. Each shape moves rigidly with one of them.</summary>
public enum Bone
{
    Hips,
    Chest,
    Head,
    ArmL,
    HandL,
    ArmR,
    HandR,
    LegL,
    FootL,
    LegR,
    FootR,
    Cloak,
    Weapon,
    Shield,
}
