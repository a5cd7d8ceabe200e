/*
 * Walks through CategoryList when a FriendCategory arrives, shows the container whose CategoryId
 * equals the ID of the category's Config and hides the others; data of another type leaves the
 * page as it is.
 */
namespace Korvo.UI.Widgets;

using Korvo.Engine;
using Korvo.Social;

/// <summary>
/// Shows the page for the selected tab of the friends screen: the list, or a message that it is empty.
/// </summary>
[Unused]
public sealed class FriendCarouselGridSelectorWidget : AbstractDataView
{
    public sealed class FriendTabObjectsContainer
    {
        [Authored("category")]
        public string CategoryId;

        [Authored("shows")]
        public SceneObject VisualParent;

        [Authored("empty")]
        public SceneObject EmptyObject;

        [Authored("filled")]
        public SceneObject NonEmptyObject;
    }

    [Authored("categories")]
    List<FriendTabObjectsContainer> CategoryList = [];

    protected override void SetOutput(object obj)
    {
        if (obj is not FriendCategory category)
            return;
        foreach (var container in CategoryList)
        {
            bool isSelected = container.CategoryId == category.Config?.ID;
            container.VisualParent.SetActive(isSelected);
            // A hidden page keeps its old empty or filled state, which is set again when its tab
            // is next selected.
            if (!isSelected)
                continue;
            container.EmptyObject.SetActive(category.IsEmpty);
            container.NonEmptyObject.SetActive(!category.IsEmpty);
        }
    }
}
