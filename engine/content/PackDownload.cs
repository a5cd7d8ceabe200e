namespace Korvo.Engine;

using System.Security.Cryptography;

/// <summary>
/// Downloads one pack into a partial file beside the target. An interrupted download continues where it stopped: by
/// itself after a delay, or after a restart of the game. Only a complete pack with the right hash gets the final name.
/// </summary>
sealed class PackDownload(ContentPack pack, string folder) : ContentTransfer
{
    public const string Ending = ".part";

    /// <summary>The seconds before each retry, after which the download fails. Progress resets the retries.</summary>
    static readonly double[] Pauses = [1, 2, 4, 8];

    readonly string _target = Path.Combine(folder, pack.FileName);
    string Part => _target + Ending;
    long? _keptAtFirst;
    long _kept;
    long _received;
    long _furthest;
    int _failures;
    HttpCall _call;
    IDisposable _pause;
    bool _isCancelled;

    /// <summary>Raised once, on the main thread, after <see cref="Start"/> has returned.</summary>
    public event Action<Exception> Ended;

    public override long TotalBytes => pack.Size - (_keptAtFirst ?? 0);
    public override long DownloadedBytes => Math.Max(0, _kept + (_call?.Received ?? _received) - (_keptAtFirst ?? 0));

    /// <summary>
    /// Returns how many bytes are still to be downloaded. At least 1, because a complete partial file still has to be
    /// checked.
    /// </summary>
    public static long Missing(ContentPack pack, string folder)
    {
        var part = new FileInfo(Path.Combine(folder, pack.FileName + Ending));
        return part.Exists && part.Length <= pack.Size ? Math.Max(1, pack.Size - part.Length) : pack.Size;
    }

    public void Start()
    {
        string url = ContentSystem.InternalIdTransform?.Invoke(pack.InternalId) ?? pack.InternalId;
        if (!Uri.TryCreate(url, UriKind.Absolute, out var uri) || uri.Scheme is not ("http" or "https"))
        {
            EndLater(new ContentException($"It is not known yet where to download {pack.FileName} from."));
            return;
        }

        FileStream file;
        try
        {
            Directory.CreateDirectory(folder);
            file = new FileStream(Part, FileMode.OpenOrCreate);
            if (file.Length > pack.Size)
                file.SetLength(0);
            _kept = file.Seek(0, SeekOrigin.End);
            _keptAtFirst ??= _kept;
            _received = 0;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            EndLater(Failure(e.Message));
            return;
        }

        if (_kept == pack.Size)
            Check(file);
        else
        {
            var call = new HttpCall
            {
                Url = url,
                Into = file,
                Most = pack.Size,
            };
            if (_kept > 0)
                call.Headers.Add(("Range", $"bytes={_kept}-"));
            _call = Lanes.Http.Send(call, reply => Arrived(file, reply));
        }
    }

    /// <summary>Stops the download. The partial file is kept for the next time.</summary>
    public void Cancel()
    {
        _isCancelled = true;
        string problem = null;
        if (_call is { Into: FileStream file })
        {
            _call.Abort();
            _call = null;
            problem = Close(file);
        }
        else if (_pause == null)
            return; // The file is being checked, so there is nothing to stop.
        _pause?.Dispose();
        _pause = null;
        EndLater(Failure(problem ?? "it was cancelled"));
    }

    /// <summary>Retries after a delay, so that a short loss of connection does not show an error.</summary>
    void TryAgain(Exception error)
    {
        if (_isCancelled || _failures == Pauses.Length)
        {
            End(error);
            return;
        }
        _pause = Clock.After(
            Pauses[_failures++],
            () =>
            {
                _pause = null;
                Start();
            },
            unscaled: true
        );
    }

    void Arrived(FileStream file, HttpReply reply)
    {
        _received = _call.Received;
        _call = null;
        bool isWhole = reply.IsSuccess && _kept > 0 && reply.Status != 206;
        if (reply.IsSuccess && !isWhole)
            Check(file);
        else if ((Close(file) ?? (isWhole ? null : reply.Problem)) is { } reason)
        {
            // Only progress resets the number of failures. Otherwise a server that always sends the same part would
            // cause endless retries.
            if (_kept + _received > _furthest)
            {
                _furthest = _kept + _received;
                _failures = 0;
            }
            TryAgain(Failure(reason));
        }
        else
        {
            // The server has ignored the range and sent the file from its start. Downloads it again without a range.
            File.Delete(Part);
            Start();
        }
    }

    /// <summary>Returns the error message or null. A full disk may be noticed only on closing.</summary>
    static string Close(FileStream file)
    {
        try
        {
            file.Dispose();
        }
        catch (IOException e)
        {
            return e.Message;
        }
        return null;
    }

    void Check(FileStream file) =>
        Lanes.Content.Run(
            () =>
            {
                file.Dispose();
                if (new FileInfo(Part).Length < pack.Size)
                    return false;
                if (HashOf(Part) != pack.Hash)
                {
                    File.Delete(Part);
                    throw Failure("what arrived is damaged");
                }
                File.Move(Part, _target, true);
                return true;
            },
            (isComplete, error) =>
            {
                if (error == null && !isComplete)
                    TryAgain(Failure("the connection was cut"));
                else
                    End(error is null or ContentException ? error : Failure(error.Message));
            }
        );

    static string HashOf(string path)
    {
        using var file = File.OpenRead(path);
        return Convert.ToHexStringLower(SHA256.HashData(file));
    }

    ContentException Failure(string reason) =>
        new($"The content pack {pack.FileName} could not be downloaded: {reason}.");

    void EndLater(Exception error) => Lanes.Content.Run(() => true, (_, _) => End(error));

    void End(Exception error) => Ended?.Invoke(error);
}
