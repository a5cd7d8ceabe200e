namespace Korvo.UI;

using Korvo.Engine;

/// <summary>A node that creates its missing views when it is entered.</summary>
public class KorvoUINode : UINode
{
    public override void OnEnter(Node previousActiveNode, Connection connection)
    {
        Create(ShowOnEnter);
        base.OnEnter(previousActiveNode, connection);
    }

    /// <returns>The names of the views that neither exist nor are being created.</returns>
    protected static List<string> Create(List<ViewRef> views)
    {
        var requests = views.ConvertAll(view => new CreateViewEvent(view.Name, view.Category));
        requests.ForEach(Channel.Send);

        // A ViewCreator has marked the requests that it has taken.
        var missing = requests.Where(request => !request.IsTaken && !View.Find(request.Name));
        return [.. missing.Select(request => request.Name)];
    }
}
