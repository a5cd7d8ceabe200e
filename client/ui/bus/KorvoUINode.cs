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

    /// <returns>The names of those that nobody makes.</returns>
    protected static List<string> Create(List<ViewRef> views)
    {
        var wishes = views.ConvertAll(view => new CreateViewEvent(view.Name, view.Category));
        wishes.ForEach(Channel.Send);
        return [.. wishes.Where(wish => !wish.IsTaken && !View.Find(wish.Name)).Select(wish => wish.Name)];
    }
}
