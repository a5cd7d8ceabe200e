namespace Korvo.UI;

using Korvo.Engine;

/// <summary>A component that needs templates other than its own; lets tools find all that a window needs.</summary>
public interface IAssetBundleSoure
{
    [Unused]
    List<ContentReference> GetAssetReferences();
}
