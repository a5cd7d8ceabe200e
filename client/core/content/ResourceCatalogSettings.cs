namespace Korvo.Core.Content;

using System.Globalization;
using Korvo.Const;
using Korvo.Engine;

/// <summary>
/// The paths of the content catalogue, on this device and on the content server. They are set at the start.
/// </summary>
public sealed class ResourceCatalogSettings
{
    /// <summary>The hash of the catalogue that the program contains. Used until a newer one is downloaded.</summary>
    public string DefaultHash { get; private set; }
    public string CatalogName { get; private set; }
    public string RemoteCatalogPath { get; private set; }
    public string RemoteHashPath { get; private set; }
    public string EngineLocalCatalogPath { get; private set; }
    public string EngineLocalHashPath { get; private set; }
    public string LocalCatalogPath { get; private set; }
    public string LocalHashPath { get; private set; }

    /// <summary>The size of the catalogue that the program contains, in bytes.</summary>
    public int FileSize { get; private set; }

    public void Update(string defaultHash, string catalogName, string fileSize)
    {
        DefaultHash = defaultHash;
        CatalogName = catalogName;

        string downloaded = Path.Combine(Folders.Data, CatalogConst.CATALOG_DOWNLOAD_FOLDER_NAME, catalogName);
        LocalCatalogPath = downloaded + ".json";
        LocalHashPath = downloaded + ".hash";

        // The engine caches the catalogue in a folder of its own.
        string cached = Path.Combine(Folders.Data, CatalogConst.ENGINE_CATALOG_DOWNLOAD_FOLDER_NAME, catalogName);
        EngineLocalCatalogPath = cached + ".json";
        EngineLocalHashPath = cached + ".hash";

        FileSize = int.Parse(fileSize, NumberStyles.None, CultureInfo.InvariantCulture);
    }

    /// <summary>Deletes the stored catalogue, so that the next start downloads it again.</summary>
    public void DeleteLocalFiles()
    {
        string[] files = [LocalHashPath, LocalCatalogPath, EngineLocalHashPath, EngineLocalCatalogPath];
        foreach (string file in files.Where(File.Exists))
            File.Delete(file);
    }

    /// <param name="remotePath">With a placeholder for the address of the content server.</param>
    /// <param name="cdn">The address of the content server.</param>
    public void UpdateRemotePath(string remotePath, string cdn)
    {
        string path = remotePath.Replace(CatalogConst.NEED_REPLACE_CODE_PHRASE, cdn);
        RemoteCatalogPath = path + ".json";
        RemoteHashPath = path + ".hash";
    }
}
