namespace Korvo.Engine;

using System.Security.Cryptography;

/// <summary>
/// Downloads one pack into a partial file beside the target. An interrupted download continues where it stopped: by
/// itself after a delay, or after a restart of the game. Only a complete pack with the right hash gets the final name.
/// </summary>
sealed class PackDownload(ContentPack pack, string folder) : ContentTransfer
{
    public const string PartialExtension = ".part";

    /// <summary>
    /// The delay before each retry, in seconds. After the last retry, the download fails. When new data has arrived,
    /// the retries start again with the first delay.
    /// </summary>
    static readonly double[] RetryDelays = [1, 2, 4, 8];

    readonly string _target = Path.Combine(folder, pack.FileName);
    string PartialPath => _target + PartialExtension;
    long? _initialBytes;
    long _resumedBytes;
    long _received;
    long _mostBytes;
    int _failures;
    HttpCall _call;
    IDisposable _retryTimer;
    bool _isCancelled;

    /// <summary>Raised once, on the main thread, after <see cref="Start"/> has returned.</summary>
    public event Action<Exception> Ended;

    public override long TotalBytes => pack.Size - (_initialBytes ?? 0);
    public override long DownloadedBytes =>
        Math.Max(0, _resumedBytes + (_call?.ReceivedBytes ?? _received) - (_initialBytes ?? 0));

    /// <summary>
    /// Returns how many bytes are still to be downloaded. At least 1, because a complete partial file still has to be
    /// checked.
    /// </summary>
    public static long GetMissingBytes(ContentPack pack, string folder)
    {
        var part = new FileInfo(Path.Combine(folder, pack.FileName + PartialExtension));
        return part.Exists && part.Length <= pack.Size ? Math.Max(1, pack.Size - part.Length) : pack.Size;
    }

    public void Start()
    {
        string url = ContentSystem.InternalIdTransform?.Invoke(pack.InternalId) ?? pack.InternalId;
        if (!Uri.TryCreate(url, UriKind.Absolute, out var uri) || uri.Scheme is not ("http" or "https"))
        {
            CompleteInNextFrame(new ContentException($"The download address of {pack.FileName} is not known yet."));
            return;
        }

        FileStream file;
        try
        {
            Directory.CreateDirectory(folder);
            file = new FileStream(PartialPath, FileMode.OpenOrCreate);
            if (file.Length > pack.Size)
                file.SetLength(0);
            _resumedBytes = file.Seek(0, SeekOrigin.End);
            _initialBytes ??= _resumedBytes;
            _received = 0;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            CompleteInNextFrame(CreateException(e.Message));
            return;
        }

        if (_resumedBytes == pack.Size)
            VerifyAndComplete(file);
        else
        {
            var call = new HttpCall
            {
                Url = url,
                OutputStream = file,
                MaxReplyBytes = pack.Size,
            };
            if (_resumedBytes > 0)
                call.Headers.Add(("Range", $"bytes={_resumedBytes}-"));
            _call = AsyncServices.Http.Send(call, OnReply);
        }
    }

    /// <summary>Stops the download. The partial file is kept for the next time.</summary>
    public void Cancel()
    {
        _isCancelled = true; // From now on, a failure is final.
        bool isReceiving = _call != null;
        bool isWaiting = _retryTimer != null;
        if (!isReceiving && !isWaiting)
            return; // The file is being checked. If it is complete, the download still succeeds.

        string problem = null;
        if (isReceiving)
        {
            var call = _call;
            call.Abort();
            _call = null;
            problem = CloseAndGetError(call);
        }
        _retryTimer?.Dispose();
        _retryTimer = null;
        CompleteInNextFrame(CreateException(problem ?? "it was cancelled"));
    }

    /// <summary>Retries after a delay, so that a short loss of connection does not show an error.</summary>
    void RetryOrFail(Exception error)
    {
        if (_isCancelled || _failures == RetryDelays.Length)
        {
            Complete(error);
            return;
        }
        _retryTimer = Clock.After(
            RetryDelays[_failures++],
            () =>
            {
                _retryTimer = null;
                Start();
            },
            unscaled: true
        );
    }

    void OnReply(HttpReply reply)
    {
        const int partialContent = 206;
        var call = _call;
        _received = IsRepetition(call) ? 0 : call.ReceivedBytes;
        _call = null;
        bool isRangeIgnored = reply.IsSuccess && _resumedBytes > 0 && reply.Status != partialContent;
        if (reply.IsSuccess && !isRangeIgnored)
        {
            VerifyAndComplete((FileStream)call.OutputStream);
            return;
        }

        string problem = CloseAndGetError(call);
        if (isRangeIgnored && problem == null)
        {
            // The server has sent the file from its start. Downloads it again without a range.
            File.Delete(PartialPath);
            Start();
            return;
        }

        // Only new data resets the number of failures. Otherwise a server that always sends the same part would cause
        // endless retries.
        if (_resumedBytes + _received > _mostBytes)
        {
            _mostBytes = _resumedBytes + _received;
            _failures = 0;
        }
        RetryOrFail(CreateException(problem ?? reply.ErrorMessage));
    }

    /// <summary>Whether the server sends the pack from its start, although only the rest was requested.</summary>
    bool IsRepetition(HttpCall call) => _resumedBytes > 0 && call.TotalBytes == pack.Size;

    /// <summary>
    /// Closes the partial file, without what the server has repeated. Returns the error message or null. A full disk may
    /// be noticed only on closing.
    /// </summary>
    string CloseAndGetError(HttpCall call)
    {
        try
        {
            using var file = (FileStream)call.OutputStream;
            if (IsRepetition(call))
                file.SetLength(_resumedBytes);
        }
        catch (IOException e)
        {
            return e.Message;
        }
        return null;
    }

    void VerifyAndComplete(FileStream file) =>
        AsyncServices.Content.Enqueue(
            () =>
            {
                file.Dispose();
                if (new FileInfo(PartialPath).Length < pack.Size)
                    return false;
                if (ComputeHash(PartialPath) != pack.Hash)
                {
                    File.Delete(PartialPath);
                    throw CreateException("the received file is damaged");
                }
                File.Move(PartialPath, _target, overwrite: true);
                return true;
            },
            (isComplete, error) =>
            {
                if (error == null && !isComplete)
                    RetryOrFail(CreateException("the connection was lost"));
                else
                    Complete(error is null or ContentException ? error : CreateException(error.Message));
            }
        );

    static string ComputeHash(string path)
    {
        using var file = File.OpenRead(path);
        return Convert.ToHexStringLower(SHA256.HashData(file));
    }

    ContentException CreateException(string reason) =>
        new($"The content pack {pack.FileName} could not be downloaded: {reason}.");

    void CompleteInNextFrame(Exception error) => AsyncServices.Content.Enqueue(() => true, (_, _) => Complete(error));

    void Complete(Exception error) => Ended?.Invoke(error);
}
