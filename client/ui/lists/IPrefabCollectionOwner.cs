namespace Korvo.UI;

/// <summary>A component that uses a <see cref="PrefabsCollection"/> to choose the templates for its objects.</summary>
public interface IPrefabCollectionOwner
{
    [Unused]
    PrefabsCollection GetPrefabsCollection();
}
