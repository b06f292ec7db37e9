/*
 * Checks a splitter that collects its pieces in one list, and a queue whose reader may be quicker
 * than its writer.
 */
namespace Hubbub.Game.Tests.Core;

public class CollectionTests
{
    private const StringSplitOptions Full = StringSplitOptions.RemoveEmptyEntries;

    [Fact]
    public void PiecesAreAddedToOneList()
    {
        var splitter = new StringSplitter(4);
        Check(splitter.Split("a,,b,", ','), "a", "", "b", "");
        Check(splitter.Split("a,,b,", ',', Full), "a", "b");
        Check(splitter.Split("a::b::", "::"), "a", "b", "");
        Check(splitter.Split("a;b,c", [';', ',']), "a", "b", "c");
        Check(splitter.SplitNewLine("x\r\ny\rz\n"), "x", "y", "z", "");
        Check(splitter.Split("", ','), "");
        Check(splitter.Split("ab", ""), "ab");
        Check(splitter.Split("a b", Array.Empty<char>()), "a b");

        // Results is emptied after each comparison, so the next call is compared with its own
        // pieces alone.
        void Check(int count, params string[] pieces)
        {
            Assert.Equal(pieces.Length, count);
            Assert.Equal(pieces, splitter.Results);
            splitter.Results.Clear();
        }
    }

    [Fact]
    public async Task AReaderWaitsAMomentForAWriter()
    {
        var queue = new BlockingQueue<string>();
        Assert.Null(queue.Dequeue());
        // The reader runs on another thread and may ask before anything is queued. A read that
        // came back with null would turn into "" and fail the comparison below.
        var reading = Task.Run(() => queue.Take(2).Select(static text => text ?? "").ToArray(), TestContext.Current.CancellationToken);
        queue.Enqueue("first");
        queue.Enqueue("second");
        Assert.Equal(["first", "second"], await reading);
    }
}
