namespace Korvo.Game.Controllers;

/// <summary>The names of the bind points that the code uses.</summary>
public static class BindPointNames
{
    public const string Root = "Root";
    public const string RightHandWeapon = "RightHandWeapon";
    public const string LeftHandWeapon = "LeftHandWeapon";
    public const string Shield = "Shield";
    public const string Top = "TopPoint";
    public const string Attack = "AttackPoint";

    /// <summary>
    /// The start of the name of the bind point for a part's main renderer. The part's
    /// <see cref="Settings.Models.PrefabType"/> follows.
    /// </summary>
    public const string RendererPrefix = "Rnd";
}
