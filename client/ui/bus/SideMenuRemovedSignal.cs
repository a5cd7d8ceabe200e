namespace Korvo.UI;

using Korvo.Engine;

/// <summary>Raised when the side menu has been destroyed.</summary>
public sealed class SideMenuRemovedSignal : UIMessage
{
    public SideMenuRemovedSignal(string messageName)
        : base(messageName) { }

    public SideMenuRemovedSignal(string messageName, string[] parameters)
        : base(messageName, parameters) { }

    public SideMenuRemovedSignal(GameEventMessage gameEventMessage)
        : base(gameEventMessage) { }

    /// <summary>Always null, because the menu no longer exists.</summary>
    public SideMenuView SideMenuView => null;
}
