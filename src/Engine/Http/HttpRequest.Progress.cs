using System.Buffers;
using System.IO.Pipelines;

namespace Engine;

// Publishes the transfer's state to the request; runs on the main thread between frames.
public sealed partial class HttpRequest
{
    private HttpTransfer? transfer;
    private HttpResponseHead? responseHead;
    private string? abortReason;

    /// <summary>Blocks until a sent request is done, for tools that must not wait for the next frame.</summary>
    public void Wait()
    {
        for (Publish(); !IsDone; Publish())
            Thread.Sleep(1);
    }

    private void Publish()
    {
        if (IsDone)
            return;

        // Reading the end flag first guarantees that everything received before the end is seen below.
        var hasEnded = transfer!.HasEnded;
        if (responseHead is null && transfer.ResponseHead is { } head)
        {
            responseHead = head;
            if (head.Length >= 0 && abortReason is null)
                handler?.ReceiveContentLength(head.Length);
        }
        BytesReceived = (ulong)transfer.Received;
        if (handler is not null)
            DeliverChunks(handler, transfer.Chunks!.Reader);
        if (!hasEnded)
            return;
        var failure = abortReason ?? transfer.Failure;
        if (failure is null)
            Data = transfer.Body;
        else if (abortReason is null)
            PartialData = transfer.Body;
        IsNetworkError = failure is not null;
        Finish(failure ?? (ResponseCode >= 400 ? responseHead!.Status : null));
    }

    private void DeliverChunks(DownloadHandler receiver, PipeReader chunks)
    {
        if (!chunks.TryRead(out var arrived))
            return;
        var rest = arrived.Buffer;
        try
        {
            while (rest.Length > 0 && abortReason is null)
            {
                var chunk = rest.Slice(0, Math.Min(rest.Length, receiver.Buffer.Length));
                chunk.CopyTo(receiver.Buffer);
                rest = rest.Slice(chunk.End);
                if (!receiver.ReceiveData(receiver.Buffer, (int)chunk.Length))
                    Abort("The download handler refused the data.");
            }
        }
        catch (Exception e)
        {
            Log.Exception(e);
            Abort($"The download handler failed: {e.Message}");
        }
        chunks.AdvanceTo(arrived.Buffer.End);
    }

    private void Abort(string reason)
    {
        abortReason ??= reason;
        transfer?.Stop();
    }
}
