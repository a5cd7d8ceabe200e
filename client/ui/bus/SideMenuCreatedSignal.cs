/*
 * Hands the new menu to subscribers in a UIMessage, whose name selects the handlers that receive
 * it.
 */
namespace Korvo.UI;

using Korvo.Engine;

/// <summary>Raised when the side menu has been created.</summary>
public sealed class SideMenuCreatedSignal : UIMessage
{
    public SideMenuCreatedSignal(string messageName, SideMenuView sideMenu)
        : base(messageName) => SideMenuView = sideMenu;

    public SideMenuCreatedSignal(string messageName)
        : base(messageName) { }

    public SideMenuCreatedSignal(string messageName, string[] parameters)
        : base(messageName, parameters) { }

    public SideMenuCreatedSignal(GameEventMessage gameEventMessage)
        : base(gameEventMessage) { }

    /// <summary>
    /// Set only by the constructor that takes a menu; null in a signal built any other way.
    /// </summary>
    public SideMenuView SideMenuView { get; }
}
