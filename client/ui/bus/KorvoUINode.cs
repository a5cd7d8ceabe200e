namespace Korvo.UI;

using Korvo.Engine;

/// <summary>A node whose views are made when it is entered, if they do not exist yet.</summary>
public class KorvoUINode : UINode
{
    public override void OnEnter(Node previousActiveNode, Connection connection)
    {
        Create(ShowOnEnter);
        base.OnEnter(previousActiveNode, connection);
    }

    protected static void Create(List<ViewRef> views)
    {
        foreach (var view in views) Channel.Send(new CreateViewEvent(view.Name, view.Category));
    }
}
