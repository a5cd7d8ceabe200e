namespace Korvo.ContentBuilder.Models;

/// <summary>
/// The one small skeleton of people and monsters. A part hangs rigidly on a bone and is modelled in that bone's frame.
/// </summary>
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
