namespace Korvo.UI;

/// <summary>Something that shows things with templates from a table.</summary>
public interface IPrefabCollectionOwner
{
    [Unused]
    PrefabsCollection GetPrefabsCollection();
}
