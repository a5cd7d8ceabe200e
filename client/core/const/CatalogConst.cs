namespace Korvo.Const;

/// <summary>Paths and placeholders for the catalogue of the content packs.</summary>
public static class CatalogConst
{
    /// <summary>A placeholder for the content server's address, in paths of the catalogue and the packs.</summary>
    public const string NEED_REPLACE_CODE_PHRASE = "%need_replace%";

    /// <summary>The folder for the catalogue and its hash, in the data folder.</summary>
    public const string CATALOG_DOWNLOAD_FOLDER_NAME = "downloaded_catalog";

    /// <summary>The folder in which the content provider caches the catalogue, in the data folder.</summary>
    public const string ENGINE_CATALOG_DOWNLOAD_FOLDER_NAME = Engine.PackProvider.CatalogFolder;
    public const string CATALOG_SETTINGS_FOLDER_PATH = "PackCatalog";
    public static readonly string CATALOG_SETTINGS_PATH = Path.Combine(CATALOG_SETTINGS_FOLDER_PATH, "catalog");
}
