namespace Korvo.UI;

using Korvo.Engine;

/// <summary>A node that creates its missing views when it is entered.</summary>
public class KorvoUINode : UINode
{
    public override void OnEnter(Node previousActiveNode, Connection connection)
    {
        CreateViews(ShowOnEnter);
        base.OnEnter(previousActiveNode, connection);
    }

    /// <returns>
    /// The names of the views that do not exist and are not being created, because no <see cref="ViewCreator"/> has taken
    /// the request.
    /// </returns>
    protected static List<string> CreateViews(List<ViewRef> views)
    {
        var requests = views.ConvertAll(view => new CreateViewEvent(view.Name, view.Category));
        requests.ForEach(Channel.Send);

        // A ViewCreator has marked the requests that it has taken.
        var missing = requests.Where(request => !request.IsTaken && !View.Find(request.Name));
        return [.. missing.Select(request => request.Name)];
    }
}
