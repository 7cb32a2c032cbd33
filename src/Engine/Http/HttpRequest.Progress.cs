using System.Buffers;
using System.IO.Pipelines;

namespace Engine;

// Takes over what has arrived; runs on the main thread between frames.
public sealed partial class HttpRequest
{
    private HttpTransfer? transfer;
    private HttpAnswer? answer;
    private string? abortReason;

    private void Publish()
    {
        // Asked first: what came before the end is then surely seen below.
        var hasEnded = transfer!.HasEnded;
        if (answer is null && transfer.Answer is { } head)
        {
            answer = head;
            if (head.Length >= 0 && abortReason is null)
                handler?.ReceiveContentLength(head.Length);
        }
        BytesReceived = (ulong)transfer.Received;
        if (handler is not null)
            PassPiecesOn(handler, transfer.Pieces!.Reader);
        if (!hasEnded)
            return;
        var failure = abortReason ?? transfer.Failure;
        if (abortReason is null)
            Data = transfer.Body;
        IsNetworkError = failure is not null;
        Finish(failure ?? (ResponseCode >= 400 ? answer!.Status : null));
    }

    private void PassPiecesOn(DownloadHandler receiver, PipeReader pieces)
    {
        if (!pieces.TryRead(out var arrived))
            return;
        var rest = arrived.Buffer;
        try
        {
            while (rest.Length > 0 && abortReason is null)
            {
                var piece = rest.Slice(0, Math.Min(rest.Length, receiver.Buffer.Length));
                piece.CopyTo(receiver.Buffer);
                rest = rest.Slice(piece.End);
                if (!receiver.ReceiveData(receiver.Buffer, (int)piece.Length))
                    Abort("The download handler refused the data.");
            }
        }
        catch (Exception e)
        {
            Log.Exception(e);
            Abort($"The download handler failed: {e.Message}");
        }
        pieces.AdvanceTo(arrived.Buffer.End);
    }

    private void Abort(string reason)
    {
        abortReason ??= reason;
        transfer?.Stop();
    }
}
