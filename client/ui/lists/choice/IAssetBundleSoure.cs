namespace Korvo.UI;

using Korvo.Engine;

/// <summary>
/// A component that uses templates other than its own. Tools can ask it for them, to find everything that a window
/// needs.
/// </summary>
public interface IAssetBundleSoure
{
    [Unused]
    List<ContentReference> GetAssetReferences();
}
