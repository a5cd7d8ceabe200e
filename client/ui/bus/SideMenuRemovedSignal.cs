namespace Korvo.UI;

using Korvo.Engine;

/// <summary>The side menu has gone.</summary>
public sealed class SideMenuRemovedSignal : UIMessage
{
    public SideMenuRemovedSignal(string messageName)
        : base(messageName) { }

    public SideMenuRemovedSignal(string messageName, string[] parameters)
        : base(messageName, parameters) { }

    public SideMenuRemovedSignal(GameEventMessage gameEventMessage)
        : base(gameEventMessage) { }

    /// <summary>Always null: there is none any more.</summary>
    public SideMenuView SideMenuView => null;
}
