namespace Korvo.Game.Controllers;

/// <summary>The points that the game itself looks for.</summary>
public static class BindPointNames
{
    public const string Root = "Root";
    public const string RightHandWeapon = "RightHandWeapon";
    public const string LeftHandWeapon = "LeftHandWeapon";
    public const string Shield = "Shield";
    public const string Top = "TopPoint";
    public const string Attack = "AttackPoint";

    /// <summary>Followed by a slot kind, it is the main renderer of that part.</summary>
    public const string RendererPrefix = "Rnd";
}
