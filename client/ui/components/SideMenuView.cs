namespace Korvo.UI;

using Korvo.Engine;

/// <summary>The menu that slides in from the right.</summary>
public class SideMenuView : Component
{
    public bool IsMenuOpen { get; protected set; }
}
