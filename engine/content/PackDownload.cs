namespace Korvo.Engine;

using System.Security.Cryptography;

/// <summary>
/// Downloads one pack. What arrives is kept beside the target, so a download that was cut goes on where it stopped,
/// by itself after a pause, and also after a restart. Only a whole pack with the right hash gets its name.
/// </summary>
sealed class PackDownload(ContentPack pack, string folder) : ContentTransfer
{
    public const string Ending = ".part";

    /// <summary>In seconds, after each try that got no further than one before; then the download has failed.</summary>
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

    /// <summary>Raised once, on the main thread, never inside <see cref="Start"/>.</summary>
    public event Action<Exception> Ended;

    public override long TotalBytes => pack.Size - (_keptAtFirst ?? 0);
    public override long DownloadedBytes => Math.Max(0, _kept + (_call?.Received ?? _received) - (_keptAtFirst ?? 0));

    /// <summary>How many bytes are still to come; never 0, since a pack is there only when it has its name.</summary>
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

    /// <summary>Stops the download; what has arrived is kept.</summary>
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
            return; // While what has arrived is being checked there is nothing to stop.
        _pause?.Dispose();
        _pause = null;
        EndLater(Failure(problem ?? "it was cancelled"));
    }

    /// <summary>A line that is gone for a moment is nothing to ask a player about.</summary>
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
            // A server can send the same beginning, or too much, for ever.
            if (_kept + _received > _furthest)
            {
                _furthest = _kept + _received;
                _failures = 0;
            }
            TryAgain(Failure(reason));
        }
        else
        {
            // The server sent it from the start although it was asked for the rest.
            File.Delete(Part);
            Start();
        }
    }

    /// <summary>What went wrong, or null: that the disk is full may show only now.</summary>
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
