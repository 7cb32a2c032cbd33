print_log("hello")
