namespace Korvo.Tasks;

/// <summary>What a loading indicator can follow.</summary>
public enum ProgressType
{
    None = 0,
    DownloadBundleTask = 1,
    AuthTask = 2,
    Loading = 3,
    LoadingScene = 4,
    HouseUpgrade = 5,
}
