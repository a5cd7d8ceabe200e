namespace Korvo.Engine;

/// <summary>
/// The files of the content catalogue. The program has its own catalogue. The game can download a newer one, which is
/// copied before it is used.
/// </summary>
/// <param name="name">The file name of the catalogue without extension.</param>
/// <param name="programFolder">The folder with the program's own catalogue.</param>
/// <param name="newFolder">
/// The game downloads newer catalogues into this folder. It deletes them after an update of the program.
/// </param>
/// <param name="currentFolder">
/// The copy of a downloaded catalogue that is in use. Until there is one, the program's own catalogue is used.
/// </param>
sealed class CatalogFiles(string name, string programFolder, string newFolder, string currentFolder)
{
    /// <summary>Holds the hash of the program's own catalogue, to detect updates of the program.</summary>
    const string ProgramHashFile = "program.hash";

    public string Name => name;

    public ContentCatalog ReadCurrent()
    {
        // After a program update, the program's own catalogue is used again, because the downloaded one lacks the new
        // packs.
        string programHashPath = Path.Combine(currentFolder, ProgramHashFile);
        bool isCurrent =
            File.Exists(programHashPath) && File.ReadAllText(programHashPath) == ReadHashOrNull(programFolder);
        var downloaded = isCurrent ? ReadOrNull(currentFolder) : null;
        return downloaded
            ?? ReadOrNull(programFolder)
            ?? throw new ContentException(
                $"The program's own content is missing or damaged ({programFolder}). Please install it again."
            );
    }

    /// <summary>Returns the hash of the last downloaded catalogue, which may already be in use.</summary>
    public string ReadNewHashOrNull() => ReadHashOrNull(newFolder);

    /// <summary>Replaces the current catalogue by the downloaded one, and returns it.</summary>
    public ContentCatalog ReplaceCurrent()
    {
        var catalog = ReadOrNull(newFolder);
        if (catalog == null)
        {
            // Deletes the hash file, so that the game downloads the catalogue again.
            File.Delete(Path.Combine(newFolder, name + ".hash"));
            throw new ContentException("The new content catalogue is damaged. It will be downloaded again.");
        }

        Directory.CreateDirectory(currentFolder);
        CopyNewFile(".json");
        CopyNewFile(".hash");
        // Marks the copied catalogue as current. If the program is closed while the files are being copied, they do not
        // match, and the program's own catalogue is used.
        File.WriteAllText(Path.Combine(currentFolder, ProgramHashFile), ReadHashOrNull(programFolder));
        return catalog;
    }

    void CopyNewFile(string extension)
    {
        string file = name + extension;
        File.Copy(Path.Combine(newFolder, file), Path.Combine(currentFolder, file), overwrite: true);
    }

    /// <summary>Returns null if the catalogue is missing or damaged.</summary>
    ContentCatalog ReadOrNull(string folder)
    {
        string path = Path.Combine(folder, name + ".json");
        if (!File.Exists(path) || ReadHashOrNull(folder) is not { } hash)
            return null;
        byte[] file = File.ReadAllBytes(path);
        if (ContentCatalog.ComputeHash(file) != hash)
            return null;
        try
        {
            return ContentCatalog.Deserialize(file);
        }
        catch (Exception e) // Damaged data can cause any exception.
        {
            Faults.Report(e, $"The content catalogue in {folder} is invalid");
            return null;
        }
    }

    string ReadHashOrNull(string folder)
    {
        string path = Path.Combine(folder, name + ".hash");
        return File.Exists(path) ? File.ReadAllText(path).Trim() : null;
    }
}
