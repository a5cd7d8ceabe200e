namespace Korvo.Tasks;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Logging;

/// <summary>Converts downloaded packs to a format that loads faster.</summary>
public sealed class DecompressBundlesTask(GameMessenger gameMessenger) : BaseTask(gameMessenger)
{
    const int CONCURRENT_DECOMPRESSION_COUNT = 5;

    readonly Queue<string> _allBundlesFiles = [];
    readonly List<string> _currentDecompression = [];
    int _tasksCount;

    static string TempBundlesPath => Path.Combine(Folders.Data, "bundles_temp");
    static string BundlesPath => Path.Combine(Folders.Data, "bundles");

    /// <summary>The fraction of packs whose conversion has started.</summary>
    public override float Progress =>
        _tasksCount == 0 ? 0 : (float)(_tasksCount - _allBundlesFiles.Count) / _tasksCount;

    public override void Start()
    {
        base.Start();
        if (!Directory.Exists(TempBundlesPath))
        {
            TaskComplete();
            return;
        }

        _allBundlesFiles.Clear();
        foreach (string file in Directory.GetFiles(TempBundlesPath, "*.bundle").Order(StringComparer.Ordinal))
            _allBundlesFiles.Enqueue(file);
        _tasksCount = _allBundlesFiles.Count;
        VantorLog.Log(LogCategory.RESOURCE_SYSTEM, $"Bundles files: {_tasksCount}");

        Directory.CreateDirectory(BundlesPath);
        StartNext();
    }

    void StartNext()
    {
        while (
            _currentDecompression.Count < CONCURRENT_DECOMPRESSION_COUNT && _allBundlesFiles.TryDequeue(out string file)
        )
        {
            _currentDecompression.Add(file);
            string target = Path.Combine(BundlesPath, Path.GetFileName(file));
            ContentSystem.CopyUncompressed(file, target).Completed += operation =>
                Clock.NextFrame(() => OnDecompressed(file, operation));
        }
        if (_currentDecompression.Count == 0)
            TaskComplete();
    }

    /// <summary>
    /// Deletes the original pack after the conversion. A damaged pack is also deleted, and is downloaded again later.
    /// If the copy cannot be written, for example because the disk is full, the original is kept. The game can also
    /// read it directly, but more slowly.
    /// </summary>
    void OnDecompressed(string file, ContentHandle operation)
    {
        if (operation.Exception is { } failure)
            VantorLog.LogError(LogCategory.RESOURCE_SYSTEM, $"Error on decompress bundle: {failure.Message}");
        // The exception for the end of a damaged pack is also an IOException.
        bool cannotWrite =
            operation.Exception is (IOException and not EndOfStreamException) or UnauthorizedAccessException;
        try
        {
            if (!cannotWrite)
                File.Delete(file);
        }
        catch (Exception e)
        {
            VantorLog.LogError(LogCategory.RESOURCE_SYSTEM, "Error on delete LZMA bundle: " + e.Message);
        }
        _currentDecompression.Remove(file);
        StartNext();
    }
}
